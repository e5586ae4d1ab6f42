#pragma once
#include <algorithm>

#include "rules/time_helper.h"
#include "services/functions/server_functions.h"

// The daily and the legend deal come anew at midnight and noon, and in between for coins.

namespace Viza {

/// Whether a deal's offers must be made anew: the client asks again at once for a deal that is not whole.
template <class Deal>
bool IsDue(const FunctionCall& call, const Deal& deal, std::size_t offers) {
  return deal.nextRefreshTimestamp <= call.now || deal.deals.size() < offers;
}

/// Dates a deal with new offers. The date always moves on, as it tells them from the offers before.
template <class Deal>
void DateNewOffers(const FunctionCall& call, Deal& deal) {
  if (TimeHelper::GetDayDiffThan(deal.updatedAt, call.now) > 0) deal.refreshCount = 0;
  deal.updatedAt = std::max(call.now, deal.updatedAt + 1);
  deal.nextRefreshTimestamp = TimeHelper::ToTimestamp(TimeHelper::NextRefreshTime());
}

/// Counts new offers before their time, and returns their price in coins, which rises each time. Refuses
/// after the last of the day.
int CountRefresh(int& refreshCount);

}  // namespace Viza
