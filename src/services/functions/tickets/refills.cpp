#include <algorithm>

#include "records/player_keys.h"
#include "rules/constants/lobby.h"
#include "rules/time_helper.h"
#include "services/functions/grants.h"
#include "services/functions/tickets.h"

// Admissions to co-op games and hearts for dungeons: one more can be bought, or earned with an advertisement.

namespace Viza {
namespace {

constexpr int kAdvertisementsPerDay = 3;
constexpr std::string_view kAdvertisementRecord = ".ticket_ads";

/// The advertisements that the player watched for tickets today.
struct TicketAdvertisements {
  int admissions = 0;
  int hearts = 0;
  int lastWatched = 0;  // Unix seconds
};
BOOST_DESCRIBE_STRUCT(TicketAdvertisements, (), (admissions, hearts, lastWatched))

struct AdvertisementParameters {
  int RequestCount = 0;
  bool IsAdWatched = false;
};
BOOST_DESCRIBE_STRUCT(AdvertisementParameters, (), (RequestCount, IsAdWatched))

/// Sells one ticket. True, and nothing is paid, when the player has tickets that the client did not know of.
bool Buy(FunctionCall& call, int InventoryTicket::*kind, int price) {
  const auto known = call.account.Read<InventoryTicket>(PlayerDataKey::ticket);
  InventoryTicket tickets = ReadTickets(call);
  const bool wasRefilled = tickets.*kind > known.*kind || tickets.*kind >= kFullTickets;
  if (!wasRefilled) {
    Pay(call, PriceType::Diamond, price);
    ++(tickets.*kind);
  }
  call.account.Write(PlayerDataKey::ticket, tickets);
  return wasRefilled;
}

void EarnByAdvertisement(FunctionCall& call, const AdvertisementParameters& parameters,
                         int InventoryTicket::*kind, int TicketAdvertisements::*watched) {
  if (parameters.RequestCount != 1 || !parameters.IsAdWatched)
    throw Refused("one ticket for one advertisement");
  auto today = call.account.Read<TicketAdvertisements>(kAdvertisementRecord);
  if (TimeHelper::GetDayDiffThan(today.lastWatched, call.now) != 0) today = {};
  if (today.*watched >= kAdvertisementsPerDay) throw Refused("no more advertisements today");
  InventoryTicket tickets = ReadTickets(call);
  if (tickets.*kind >= kFullTickets) throw Refused("there are enough tickets");
  ++(tickets.*kind);
  ++(today.*watched);
  today.lastWatched = call.now;
  call.account.Write(PlayerDataKey::ticket, tickets);
  call.account.Write(kAdvertisementRecord, today);
  call.account.CountProgress(ProgressType::AdWatched, 1);
}

/// What the player has now, under the name that the client reads.
JsonObject Reply(const FunctionCall& call, std::string_view name, int InventoryTicket::*kind,
                 bool wasRefilled) {
  JsonObject reply;
  reply.Add(name, std::int64_t{ReadTickets(call).*kind});
  reply.Add("refilled", wasRefilled);
  return reply;
}

JsonObject CoopTicketRefill(FunctionCall& call, const NoParameters&) {
  const bool wasRefilled = Buy(call, &InventoryTicket::CoopAdmission, Constants::CoopTicketDiamondPrice);
  return Reply(call, "addedResult", &InventoryTicket::CoopAdmission, wasRefilled);
}
SERVER_FUNCTION(coopTicketRefill, CoopTicketRefill)

JsonObject CoopTicketAddValue(FunctionCall& call, const AdvertisementParameters& parameters) {
  EarnByAdvertisement(call, parameters, &InventoryTicket::CoopAdmission, &TicketAdvertisements::admissions);
  return Reply(call, "addedResult", &InventoryTicket::CoopAdmission, true);
}
SERVER_FUNCTION(coopTicketAddValue, CoopTicketAddValue)

JsonObject RefillDungeonHeart(FunctionCall& call, const NoParameters&) {
  const bool wasRefilled = Buy(call, &InventoryTicket::dh, Constants::DungeonHeartDiamondPrice);
  return Reply(call, "dh", &InventoryTicket::dh, wasRefilled);
}
SERVER_FUNCTION(refillDungeonHeart, RefillDungeonHeart)

JsonObject EarnDungeonHeart(FunctionCall& call, const AdvertisementParameters& parameters) {
  EarnByAdvertisement(call, parameters, &InventoryTicket::dh, &TicketAdvertisements::hearts);
  return Reply(call, "dh", &InventoryTicket::dh, true);
}
SERVER_FUNCTION(earnDungeonHeart, EarnDungeonHeart)

}  // namespace
}  // namespace Viza
