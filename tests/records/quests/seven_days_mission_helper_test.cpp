#include "records/quests/seven_days_mission_helper.h"

#include "fixtures/one_world.h"
#include "records/player_dungeon.h"
#include "records/progress.h"
#include "records/quests/quest_facts.h"
#include "rules/quests/quest_kinds.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

using SevenDaysMissionHelperTest = OneWorld;

TEST_F(SevenDaysMissionHelperTest, MeasuresEachKindOfMission) {
  PlayerGameProgress gameProgress;
  gameProgress.Set(ProgressType::AcquireCommonTower, 100);
  gameProgress.Set(ProgressType::AcquireRareTower, 4);
  gameProgress.Set(ProgressType::AcquireLegendTower, 3);
  gameProgress.Set(ProgressType::LoginDaily, 2);
  PlayerData_Dungeon dungeon;
  dungeon.completedDungeonLevels = {{"D002", 1}};  // level 2 of floor 2
  const QuestFacts player{
      .gameProgress = gameProgress,
      .dungeon = dungeon,
      // A legend's displayed level is six above its class level.
      .towers = {{{VizaType::Fire, 5}}, {{VizaType::Fire, 5}}, {{VizaType::SolarWind, 1}}}};
  struct {
    const char* type;
    int condition1, condition2;
    std::int64_t progress;
    int goal;
  } cases[] = {
      {"Login", 3, 0, 2, 3},
      {"AcquireTowersAboveGrade", 3, 9, 7, 9},
      {"AcquireTowersAboveGrade", 4, 9, 3, 9},
      {"AcquireTowersAboveGrade", 6, 9, -1, 9},
      {"ReachLevelAnyTower", 5, 3, 3, 3},
      {"ReachLevelAnyTower", 7, 3, 1, 3},
      {"ReachLevelAnyTower", 8, 3, 0, 3},
      {"ClearDungeonLevelAtFloor", 2, 2, 1, 1},
      {"ClearDungeonLevelAtFloor", 2, 3, 0, 1},
      {"no such", 0, 0, -1, 2'147'483'647},
  };
  for (const auto& [type, condition1, condition2, progress, goal] : cases) {
    const SevenDaysMission_MissionInfo mission{
        .type = type, .missionCondition1 = condition1, .missionCondition2 = condition2};
    EXPECT_EQ(SevenDaysMissionHelper::GetMissionProgress(player, mission), progress) << type << condition1;
    EXPECT_EQ(SevenDaysMissionHelper::GetMaxValue(mission), goal) << type;
  }
}

TEST_F(SevenDaysMissionHelperTest, ConvertsPointsToTheSliderPosition) {
  SevenDaysMission_MainReward rewards;
  for (const int step : {100, 200, 400}) rewards.rewardList.push_back({.missionStepPoint = step});
  const std::pair<int, float> cases[] = {{0, 0},      {50, 0.5f}, {100, 1.08f}, {150, 1.5f},
                                         {300, 2.5f}, {400, 3},   {900, 3}};
  for (const auto& [points, value] : cases) {
    rewards.currentStepPoint = points;
    EXPECT_FLOAT_EQ(SevenDaysMissionHelper::GetSliderValue(rewards), value) << points;
  }
}

}  // namespace
}  // namespace Viza
