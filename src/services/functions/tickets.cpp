#include "services/functions/tickets.h"

#include <algorithm>

#include "records/player_keys.h"
#include "records/ticket_limit.h"
#include "rules/time_helper.h"
#include "services/functions/grants.h"

namespace Viza {

static constexpr int kPeriod = 4 * 3600;

// key of the record with the name of the mirror game's room
static constexpr std::string_view kMirrorStake = ".mirror_game";

bool ReturnOpenMirrorTicket(FunctionCall& call) {
  if (!HasOpenMirrorTicket(call.account)) return false;
  call.account.Write(kOpenMirrorTicket, false);
  Credit(call, {.mirrorTicket = 1});
  return true;
}

void StakeMirrorTicket(Account& account, const std::string& room) {
  account.Write(kOpenMirrorTicket, false);
  account.Write(kMirrorStake, room);
}

bool TakeMirrorStake(Account& account, std::string_view room) {
  if (account.Read<std::string>(kMirrorStake) != room) return false;
  account.Remove(kMirrorStake);
  return true;
}

void ReturnMirrorStake(Account& account, std::string_view room) {
  if (!TakeMirrorStake(account, room)) return;
  auto tickets = account.Read<InventoryTicket>(PlayerDataKey::ticket);
  ++tickets.MirrorMode;
  account.Write(PlayerDataKey::ticket, tickets);
}

void ReturnMirrorStakes(Database& database) {
  database.RunScript("CREATE INDEX IF NOT EXISTS stakes ON documents(player) WHERE key='.mirror_game'");
  std::vector<std::int64_t> players;
  // In this record, earlier versions stored true or false instead of the room's name.
  constexpr std::string_view kAll =
      "SELECT player FROM documents WHERE key='.mirror_game' AND value<>'false'";
  for (Rows rows = database.Query(kAll); rows.Next();) players.push_back(rows.Int(0));
  for (const std::int64_t player : players) {
    Account account(database, player);
    ReturnMirrorStake(account, account.Read<std::string>(kMirrorStake));
  }
}

int NextTicketTime(int now) { return (now / kPeriod + 1) * kPeriod; }

InventoryTicket StartTickets(int now) {
  return {.CoopAdmission = kFullTickets,
          .MirrorMode = 1,
          .CoopTicketNextRefreshTimestamp = NextTicketTime(now),
          .dh = kFullTickets,
          .dhts = NextTicketTime(now)};
}

/// Adds the tickets that have arrived since the time `next`, up to kFullTickets, and updates `next`.
static void Refill(int& tickets, int& next, int now) {
  if (now < next) return;
  const int arrived = 1 + (now - next) / kPeriod;
  tickets = std::max(tickets, std::min(tickets + arrived, kFullTickets));
  next = NextTicketTime(now);
}

InventoryTicket ReadTickets(const FunctionCall& call) {
  auto tickets = call.account.Read<InventoryTicket>(PlayerDataKey::ticket);
  tickets.RewardAmounts = RewardsToday(tickets, call.now);
  Refill(tickets.CoopAdmission, tickets.CoopTicketNextRefreshTimestamp, call.now);
  Refill(tickets.dh, tickets.dhts, call.now);
  return tickets;
}

}  // namespace Viza
