#include "services/functions/tickets.h"

#include <algorithm>

#include "records/player_keys.h"
#include "rules/time_helper.h"

namespace Viza {

static constexpr int kPeriod = 4 * 3600;

int NextTicketTime(int now) { return (now / kPeriod + 1) * kPeriod; }

InventoryTicket StartTickets(int now) {
  return {.CoopAdmission = kFullTickets,
          .MirrorMode = 1,
          .CoopTicketNextRefreshTimestamp = NextTicketTime(now),
          .dh = kFullTickets,
          .dhts = NextTicketTime(now)};
}

/// Adds what came between the time that `next` holds and now, and moves that time on.
static void Refill(int& tickets, int& next, int now) {
  if (now < next) return;
  const int arrived = 1 + (now - next) / kPeriod;
  tickets = std::max(tickets, std::min(tickets + arrived, kFullTickets));
  next = NextTicketTime(now);
}

InventoryTicket ReadTickets(const FunctionCall& call) {
  auto tickets = call.account.Read<InventoryTicket>(PlayerDataKey::ticket);
  const int lastTime = tickets.CoopTicketNextRefreshTimestamp - kPeriod;
  if (TimeHelper::GetDayDiffThan(lastTime, call.now) > 0)
    tickets.RewardAmounts = 0;  // the daily limit begins anew
  Refill(tickets.CoopAdmission, tickets.CoopTicketNextRefreshTimestamp, call.now);
  Refill(tickets.dh, tickets.dhts, call.now);
  return tickets;
}

}  // namespace Viza
