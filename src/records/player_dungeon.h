#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/describe.h"

namespace Viza {

/// A dungeon's id and its highest completed or rewarded level. For weekly and clan dungeons, `count` is the
/// number of clears or of claimed rewards.
struct CountableString {
  std::string id;
  int count = 0;
};
BOOST_DESCRIBE_STRUCT(CountableString, (), (id, count))

struct PlayerData_Dungeon {
  std::vector<CountableString> completedDungeonLevels;
  std::vector<CountableString> completedWeekly;
  std::vector<CountableString> completedClan;
  std::vector<CountableString> rewardedDungeonLevels;
  std::vector<std::string> rewardedChapters;
  std::vector<CountableString> rewardedWeekly;
  std::vector<std::string> rewardedWeeklyFinal;

  /// Sets `level` to the dungeon's highest completed or rewarded level. If the dungeon has no entry, sets
  /// `level` to -1 and returns false.
  bool TryCompletedStage(std::string_view dungeonId, int& level) const;
  bool TryRewardedStage(std::string_view dungeonId, int& level) const;
};
BOOST_DESCRIBE_STRUCT(PlayerData_Dungeon, (),
                      (completedDungeonLevels, completedWeekly, completedClan, rewardedDungeonLevels,
                       rewardedChapters, rewardedWeekly, rewardedWeeklyFinal))

}  // namespace Viza
