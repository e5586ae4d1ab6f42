#include "records/functions/tickets.h"
#include "records/player_keys.h"
#include "records/ticket_advertisements.h"
#include "rules/constants/lobby.h"
#include "rules/quests/quest_kinds.h"
#include "services/functions/grants.h"
#include "services/functions/tickets.h"

// Players can buy dungeon hearts and admissions to co-op games, or earn them by watching advertisements.

namespace Viza::Functions {
namespace {

/// Sells one ticket for diamonds. Charges nothing and returns true if the player's tickets are full or have
/// just been refilled.
bool BuyTicketUnlessRefilled(FunctionCall& call, int InventoryTicket::* kind, int price) {
  const auto stored = call.account.Read<InventoryTicket>(PlayerDataKey::ticket);
  InventoryTicket tickets = ReadTickets(call);
  const bool wasRefilled = tickets.*kind > stored.*kind || tickets.*kind >= kMaxRefilledTickets;
  if (!wasRefilled) {
    Pay(call, PriceType::Diamond, price);
    ++(tickets.*kind);
  }
  call.account.Write(PlayerDataKey::ticket, tickets);
  return wasRefilled;
}

void GrantTicketForAd(FunctionCall& call, const auto& request, int InventoryTicket::* kind,
                      int TicketAdvertisements::* watched) {
  if (request.RequestCount != 1 || !request.IsAdWatched)
    throw Refused("an advertisement pays for exactly one ticket");
  auto advertisements = call.account.Read<TicketAdvertisements>(PlayerDataKey::ticketAds);
  if (advertisements.CountWatchedToday(watched, call.now) >= TicketAdvertisements::kMaxPerDay)
    throw Refused("no more advertisements today");
  InventoryTicket tickets = ReadTickets(call);
  if (tickets.*kind >= kMaxRefilledTickets) throw Refused("the player already has the maximum of tickets");
  ++(tickets.*kind);
  advertisements.AddWatched(watched, call.now);
  call.account.Write(PlayerDataKey::ticket, tickets);
  call.account.Write(PlayerDataKey::ticketAds, advertisements);
  call.account.AddProgress(ProgressType::AdWatched, 1);
}

DungeonHeartReply Handle(FunctionCall& call, const RefillDungeonHeart&) {
  const bool wasRefilled =
      BuyTicketUnlessRefilled(call, &InventoryTicket::dh, Constants::DungeonHeartDiamondPrice);
  return {ReadTickets(call).dh, wasRefilled};
}
REGISTER_SERVER_FUNCTION(RefillDungeonHeart)

DungeonHeartReply Handle(FunctionCall& call, const EarnDungeonHeart& request) {
  GrantTicketForAd(call, request, &InventoryTicket::dh, &TicketAdvertisements::hearts);
  return {ReadTickets(call).dh, true};
}
REGISTER_SERVER_FUNCTION(EarnDungeonHeart)

CoopAdmissionReply Handle(FunctionCall& call, const CoopTicketRefill&) {
  const bool wasRefilled =
      BuyTicketUnlessRefilled(call, &InventoryTicket::CoopAdmission, Constants::CoopTicketDiamondPrice);
  return {ReadTickets(call).CoopAdmission, wasRefilled};
}
REGISTER_SERVER_FUNCTION(CoopTicketRefill)

CoopAdmissionReply Handle(FunctionCall& call, const CoopTicketAddValue& request) {
  GrantTicketForAd(call, request, &InventoryTicket::CoopAdmission, &TicketAdvertisements::admissions);
  return {ReadTickets(call).CoopAdmission, true};
}
REGISTER_SERVER_FUNCTION(CoopTicketAddValue)

}  // namespace
}  // namespace Viza::Functions
