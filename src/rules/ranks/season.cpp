#include "rules/ranks/season.h"

#include <algorithm>

#include "playerdata/player_data_ready.h"
#include "playerdata/records/player_season.h"

namespace Viza {

using std::chrono::seconds;

DateTime Season::StartDate() const { return TimeHelper::FromTimestamp(startTimestamp); }

DateTime Season::EndDate() const {
  DateTime end = StartDate();
  if (tiers.empty()) return end;
  for (const SeasonTier& tier : tiers) end += seconds(tier.takeUnlockSeconds);
  return end + seconds(endCooltimeSeconds);
}

bool Season::ongoing() const {
  return isPlayerDataReady && TimeHelper::OngoingUtcNow(StartDate(), EndDate());
}

void Season::UpdateTierIndexes() {
  std::ranges::stable_sort(tiers, {}, &SeasonTier::order);
  for (std::size_t i = 0; i < tiers.size(); ++i) tiers[i].index = static_cast<int>(i);
}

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

int Season::GetEarnableIndex(int crowns) const { return crownsPerReward == 0 ? 0 : crowns / crownsPerReward; }

int Season::GetRemainsCrowns(int totalCrowns) const {
  return crownsPerReward == 0 ? totalCrowns : totalCrowns % crownsPerReward;
}

int Season::GetUnlockSeconds(int tierIndex) const {
  int sum = 0;
  for (const SeasonTier& tier : tiers) {
    sum += tier.takeUnlockSeconds;
    if (tier.index == tierIndex) break;
  }
  return sum;
}

SeasonTierInformation Season::GetTierInformation(int userCrowns, const PlayerData_Season* userSeason) const {
  SeasonTierInformation information;
  information.cooltimingIndex = userSeason ? GetCooltimingTierIndex(userSeason->PassQuori) : 0;
  information.earnableIndex = GetEarnableIndex(userCrowns);
  information.ongoingEarnIndex = std::min(information.cooltimingIndex - 1, information.earnableIndex);
  information.tiersCount = static_cast<int>(tiers.size());
  information.earnedQuoriIndex = userSeason ? userSeason->GetMaxRewardIndex(true) : 0;
  information.earnedFreeIndex = userSeason ? userSeason->GetMaxRewardIndex(false) : 0;
  return information;
}

}  // namespace Viza
