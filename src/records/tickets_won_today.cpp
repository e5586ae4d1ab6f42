#include "records/tickets_won_today.h"

#include "records/player_records.h"
#include "rules/time_helper.h"

namespace Viza {

int TicketsWonToday(const InventoryTicket& tickets, int now) {
  // The tickets are refreshed every few hours, also at midnight. So the second before the next refresh is on
  // the same day as the last refresh.
  const int lastRefresh = tickets.CoopTicketNextRefreshTimestamp - 1;
  return TimeHelper::GetDayDiffThan(lastRefresh, now) > 0 ? 0 : tickets.RewardAmounts;
}

}  // namespace Viza
