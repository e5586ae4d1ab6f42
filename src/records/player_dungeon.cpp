/*
 * Looks up a dungeon's level in the completed or the rewarded list through one shared linear
 * search.
 */
#include "records/player_dungeon.h"

#include <algorithm>

namespace Viza {

namespace {

bool TryFindLevel(const std::vector<CountableString>& stages, std::string_view dungeonId, int& level) {
  const auto stage = std::ranges::find(stages, dungeonId, &CountableString::id);
  // Written in both cases, so an entry with count 0 (returns true) stays distinct from a missing
  // one (-1, returns false).
  level = stage == stages.end() ? -1 : stage->count;
  return stage != stages.end();
}

}  // namespace

bool PlayerData_Dungeon::TryCompletedStage(std::string_view dungeonId, int& level) const {
  return TryFindLevel(completedDungeonLevels, dungeonId, level);
}

bool PlayerData_Dungeon::TryRewardedStage(std::string_view dungeonId, int& level) const {
  return TryFindLevel(rewardedDungeonLevels, dungeonId, level);
}

}  // namespace Viza
