#include "records/ticket_limit.h"

#include "records/player_records.h"
#include "rules/time_helper.h"

namespace Viza {

int RewardsToday(const InventoryTicket& tickets, int now) {
  // Tickets are also refreshed at midnight, so one second before the next refresh is still the day of the
  // last one.
  const int lastRefresh = tickets.CoopTicketNextRefreshTimestamp - 1;
  return TimeHelper::GetDayDiffThan(lastRefresh, now) > 0 ? 0 : tickets.RewardAmounts;
}

}  // namespace Viza
