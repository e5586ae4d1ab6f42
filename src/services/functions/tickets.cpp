#include "services/functions/tickets.h"

#include <algorithm>

#include "records/player_keys.h"
#include "records/tickets_won_today.h"
#include "rules/time_helper.h"
#include "services/functions/grants.h"

namespace Viza {

static constexpr int kTicketIntervalSeconds = 4 * 3600;

// key of the record with the name of the mirror game's room
static constexpr std::string_view kMirrorPaymentKey = ".mirror_game";

bool TryRefundUnusedMirrorTicket(FunctionCall& call) {
  if (!HasUnusedMirrorTicket(call.account)) return false;
  call.account.Write(kUnusedMirrorTicketKey, false);
  GrantAll(call, {.mirrorTicket = 1});
  return true;
}

void UseMirrorTicket(Account& account, const std::string& room) {
  account.Write(kUnusedMirrorTicketKey, false);
  account.Write(kMirrorPaymentKey, room);
}

bool ConsumeMirrorPayment(Account& account, std::string_view room) {
  if (account.Read<std::string>(kMirrorPaymentKey) != room) return false;
  account.Remove(kMirrorPaymentKey);
  return true;
}

void RefundMirrorPayment(Account& account, std::string_view room) {
  if (!ConsumeMirrorPayment(account, room)) return;
  auto tickets = account.Read<InventoryTicket>(PlayerDataKey::ticket);
  ++tickets.MirrorMode;
  account.Write(PlayerDataKey::ticket, tickets);
}

void RefundInterruptedMirrorGames(Database& database) {
  database.RunScript("CREATE INDEX IF NOT EXISTS stakes ON documents(player) WHERE key='.mirror_game'");
  std::vector<std::int64_t> players;
  // Before version 1.1, this record was false after the game. Accounts from then still have it.
  constexpr std::string_view kPaidPlayersQuery =
      "SELECT player FROM documents WHERE key='.mirror_game' AND value<>'false'";
  for (Rows rows = database.Query(kPaidPlayersQuery); rows.Next();) players.push_back(rows.Int(0));
  for (const std::int64_t player : players) {
    Account account(database, player);
    RefundMirrorPayment(account, account.Read<std::string>(kMirrorPaymentKey));
  }
}

int GetNextTicketTime(int now) { return (now / kTicketIntervalSeconds + 1) * kTicketIntervalSeconds; }

InventoryTicket MakeStartTickets(int now) {
  return {.CoopAdmission = kMaxRefilledTickets,
          .MirrorMode = 1,
          .CoopTicketNextRefreshTimestamp = GetNextTicketTime(now),
          .dh = kMaxRefilledTickets,
          .dhts = GetNextTicketTime(now)};
}

/// Adds the tickets that have arrived since the time `next`, up to kMaxRefilledTickets, and updates `next`.
static void AddArrivedTickets(int& tickets, int& next, int now) {
  if (now < next) return;
  const int arrived = 1 + (now - next) / kTicketIntervalSeconds;
  tickets = std::max(tickets, std::min(tickets + arrived, kMaxRefilledTickets));
  next = GetNextTicketTime(now);
}

InventoryTicket ReadTickets(const FunctionCall& call) {
  auto tickets = call.account.Read<InventoryTicket>(PlayerDataKey::ticket);
  tickets.RewardAmounts = TicketsWonToday(tickets, call.now);
  AddArrivedTickets(tickets.CoopAdmission, tickets.CoopTicketNextRefreshTimestamp, call.now);
  AddArrivedTickets(tickets.dh, tickets.dhts, call.now);
  return tickets;
}

}  // namespace Viza
