#pragma once
#include <algorithm>

#include "rules/time_helper.h"
#include "services/functions/server_functions.h"

// The daily deal and the legend deal are renewed at midnight and at noon UTC. Players can also renew them
// early.

namespace Viza {

/// Whether a deal's offers must be renewed, because their time is over or some are missing.
template <class Deal>
bool IsRefreshDue(const FunctionCall& call, const Deal& deal, std::size_t offers) {
  return deal.nextRefreshTimestamp <= call.now || deal.deals.size() < offers;
}

/// Sets the times of a deal that has new offers. On a new day, also resets its count of renewals. `updatedAt`
/// always increases, because it distinguishes the new offers from the previous ones.
template <class Deal>
void UpdateOfferTimesAndRefreshCount(const FunctionCall& call, Deal& deal) {
  if (TimeHelper::GetDayDiffThan(deal.updatedAt, call.now) > 0) deal.refreshCount = 0;
  deal.updatedAt = std::max(call.now, deal.updatedAt + 1);
  deal.nextRefreshTimestamp = TimeHelper::ToTimestamp(TimeHelper::NextRefreshTime());
}

/// Counts an early renewal. Returns the price that the daily deal charges for it, in coins. Refuses if there
/// are no more renewals today.
int ConsumeRefreshAndGetPrice(int& refreshCount);

}  // namespace Viza
