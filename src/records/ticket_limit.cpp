#include "records/ticket_limit.h"

#include "records/player_records.h"
#include "rules/time_helper.h"

namespace Viza {

int RewardsToday(const InventoryTicket& tickets, int now) {
  const int lastRefresh = tickets.CoopTicketNextRefreshTimestamp - 1;  // on its day at the latest
  return TimeHelper::GetDayDiffThan(lastRefresh, now) > 0 ? 0 : tickets.RewardAmounts;
}

}  // namespace Viza
