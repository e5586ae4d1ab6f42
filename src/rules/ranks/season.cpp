/*
 * Derives a season's schedule and crown progress from its tiers. Unlock times are cumulative: each
 * tier adds its seconds to those of the tiers before it. UpdateTierIndexes must therefore run
 * after the tiers change and before the functions that use their order or index.
 */
#include "rules/ranks/season.h"

#include <algorithm>

namespace Viza {

using std::chrono::seconds;

DateTime Season::StartDate() const { return TimeHelper::FromTimestamp(startTimestamp); }

DateTime Season::EndDate() const {
  DateTime end = StartDate();
  // A season without tiers ends when it starts, and endCooltimeSeconds doesn't count.
  if (tiers.empty()) return end;
  for (const SeasonTier& tier : tiers) end += seconds(tier.takeUnlockSeconds);
  return end + seconds(endCooltimeSeconds);
}

bool Season::ongoing() const { return TimeHelper::OngoingUtcNow(StartDate(), EndDate()); }

void Season::UpdateTierIndexes() {
  std::ranges::stable_sort(tiers, {}, &SeasonTier::order);
  for (std::size_t i = 0; i < tiers.size(); ++i) tiers[i].index = static_cast<int>(i);
}

// The pointers refer to elements of `tiers`, so changing or sorting that list invalidates them.
// With unlock seconds of 0, 100 and 100, only the third tier is locked 150 seconds after the
// start.
std::vector<const SeasonTier*> Season::GetLockedTiers() const {
  std::vector<const SeasonTier*> locked;
  const DateTime now = TimeHelper::UtcNow();
  DateTime unlock = StartDate();
  for (const SeasonTier& tier : tiers) {
    unlock += seconds(tier.takeUnlockSeconds);
    if (unlock > now) locked.push_back(&tier);
  }
  return locked;
}

int Season::GetCooltimingTierIndex(bool passOwned) const {
  const int count = static_cast<int>(tiers.size());
  if (passOwned) return count;
  const auto locked = GetLockedTiers();
  return locked.empty() ? count : locked.front()->index;
}

// With 10 crowns per reward, 25 crowns give 2 here and 5 in GetRemainsCrowns. Both check for zero
// to avoid dividing by it.
int Season::GetEarnableIndex(int crowns) const { return crownsPerReward == 0 ? 0 : crowns / crownsPerReward; }

int Season::GetRemainsCrowns(int totalCrowns) const {
  return crownsPerReward == 0 ? totalCrowns : totalCrowns % crownsPerReward;
}

// The sum includes the tier's own seconds. An index that matches no tier gives the sum of all
// tiers.
int Season::GetUnlockSeconds(int tierIndex) const {
  int sum = 0;
  for (const SeasonTier& tier : tiers) {
    sum += tier.takeUnlockSeconds;
    if (tier.index == tierIndex) break;
  }
  return sum;
}

}  // namespace Viza
