#pragma once
#include "engine/describe.h"

namespace Viza {

DEFINE_ENUM(DungeonLockedReason, None, Tier, Prior, Preparing, Expired, CriticalDamage)

/// Identifies a dungeon by the number in its id. 1000 is added for a weekly dungeon, and 10000 for a clan
/// dungeon.
enum class DungeonStageType {
  None,
  Stage1,
  Stage2,
  Stage3,
  Stage4,
  Stage5,
  Stage6,
  Stage7,
  Stage8,
  Stage9,
  LastStage,
  Weekly1 = 1001,
  Weekly2,
  Weekly3,
  Weekly4,
  Weekly5,
  Weekly6,
  Weekly7,
  Weekly8,
  Weekly9,
  Weekly10,
  LastWeekly
};
DESCRIBE_ENUM(DungeonStageType, None, Stage1, Stage2, Stage3, Stage4, Stage5, Stage6, Stage7, Stage8, Stage9,
              LastStage, Weekly1, Weekly2, Weekly3, Weekly4, Weekly5, Weekly6, Weekly7, Weekly8, Weekly9,
              Weekly10, LastWeekly)

/// How often a dungeon was cleared. `CompleteFinally`: at least ten times for a weekly or clan dungeon, at
/// least once for any other.
enum class DungeonCompleteState {
  None,
  Clear1Times,
  Clear2Times,
  Clear3Times,
  Clear4Times,
  Clear5Times,
  Clear6Times,
  Clear7Times,
  Clear8Times,
  Clear9Times,
  Clear10Times,
  CompleteFinally = 1001
};

DEFINE_ENUM(EarnDungeonRewardType, None, Dungeon, Chapter, Weekly, WeeklyFinal, Clan)

}  // namespace Viza
