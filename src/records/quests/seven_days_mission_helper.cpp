#include "records/quests/seven_days_mission_helper.h"

#include <algorithm>
#include <array>
#include <limits>

#include "records/dungeons/dungeon_progress.h"
#include "records/progress.h"
#include "records/quests.h"
#include "records/quests/quest_facts.h"
#include "rules/quests/quest_kinds.h"
#include "rules/towers/rarity_rule.h"

namespace Viza::SevenDaysMissionHelper {

namespace {

/// The number of tower cards that the player has acquired of this rarity and higher ones.
std::int64_t CountCardsOfRarityOrHigher(const PlayerGameProgress& progress, Rarity grade) {
  if (grade == Rarity::None) return -1;
  constexpr std::array kCounters{ProgressType::AcquireCommonTower, ProgressType::AcquireRareTower,
                                 ProgressType::AcquireEpicTower, ProgressType::AcquireLegendTower};
  std::int64_t count = 0;
  for (auto i = static_cast<std::size_t>(grade); i < kCounters.size(); ++i)
    count += progress.GetProgressValue(kCounters[i]);
  return count;
}

/// The counter that measures the mission's progress; None if no single counter does.
ProgressType CounterOf(const SevenDaysMission_MissionInfo& mission) {
  switch (GetMissionType(mission)) {
    case SevenDaysMissionType::Login:
      return ProgressType::LoginDaily;
    case SevenDaysMissionType::PlayBattleMode:
      return ProgressType::PvpPlayed;
    case SevenDaysMissionType::KillMonsters:
      return ProgressType::KillMonstersCount;
    case SevenDaysMissionType::KillBosses:
      return ProgressType::KillBossesCount;
    case SevenDaysMissionType::ReachTotalDiamonds:
      return ProgressType::AcquireDiamond;
    case SevenDaysMissionType::OpenShopChests:
      return ProgressType::OpenShopChest;
    default:
      return ProgressType::None;
  }
}

std::int64_t CountTowersOfLevelOrHigher(const QuestFacts& player, int level) {
  return std::ranges::count_if(player.towers, [level](const InventoryViza& tower) {
    return RarityRule::GetVizaLevel(RarityRule::GetRarity(tower.VizaType), tower.ClassLevel) >= level;
  });
}

}  // namespace

SevenDaysMissionType GetMissionType(const SevenDaysMission_MissionInfo& mission) {
  return ValueOfNameOrNumber<SevenDaysMissionType>(mission.type).value_or(SevenDaysMissionType::None);
}

std::int64_t GetMissionProgress(const QuestFacts& player, const SevenDaysMission_MissionInfo& mission) {
  if (const ProgressType counter = CounterOf(mission); counter != ProgressType::None)
    return player.gameProgress.GetProgressValue(counter);
  switch (GetMissionType(mission)) {
    case SevenDaysMissionType::AcquireTowersAboveGrade:
      return CountCardsOfRarityOrHigher(player.gameProgress, GetGrade(mission));
    case SevenDaysMissionType::ClearDungeonLevelAtFloor:
      return DungeonHelper::IsCompleted(player.dungeon, mission.missionCondition1, mission.missionCondition2);
    case SevenDaysMissionType::ReachLevelAnyTower:
      return CountTowersOfLevelOrHigher(player, mission.missionCondition1);
    case SevenDaysMissionType::ExceedCriticalDamage:
      return RarityRule::CalcCriticalDamage(player.towers);
    default:
      return -1;
  }
}

int GetMaxValue(const SevenDaysMission_MissionInfo& mission) {
  switch (GetMissionType(mission)) {
    case SevenDaysMissionType::None:
      return std::numeric_limits<int>::max();
    case SevenDaysMissionType::ClearDungeonLevelAtFloor:
      return 1;
    case SevenDaysMissionType::AcquireTowersAboveGrade:
    case SevenDaysMissionType::ReachLevelAnyTower:
      return mission.missionCondition2;
    default:
      return mission.missionCondition1;
  }
}

bool IsMissionGoalSatisfied(const QuestFacts& player, const SevenDaysMission_MissionInfo& mission) {
  return GetMissionProgress(player, mission) >= GetMaxValue(mission);
}

bool IsClaimable(const QuestFacts& player, const SevenDaysMission_MissionInfo& mission) {
  return !mission.isDone && IsMissionGoalSatisfied(player, mission);
}

Rarity GetGrade(const SevenDaysMission_MissionInfo& mission) {
  if (GetMissionType(mission) != SevenDaysMissionType::AcquireTowersAboveGrade) return Rarity::None;
  switch (mission.missionCondition1) {
    case 1:
      return Rarity::Common;
    case 2:
    case 3:
      return Rarity::Rare;
    case 4:
      return Rarity::Epic;
    case 5:
      return Rarity::Legend;
    default:
      return Rarity::None;
  }
}

float GetSliderValue(const SevenDaysMission_MainReward& rewards) {
  constexpr float kMinOffsetAfterReward = 0.08f;
  const auto points = static_cast<float>(rewards.currentStepPoint);
  float from = 0, value = 0;
  for (const SevenDaysMission_MainRewardInfo& reward : rewards.rewardList) {
    const auto step = static_cast<float>(reward.missionStepPoint);
    if (points < step)
      return value + (points > from ? (points - from) / (step - from)
                      : value > 0   ? kMinOffsetAfterReward
                                    : 0);
    from = step;
    ++value;
  }
  return value;
}

}  // namespace Viza::SevenDaysMissionHelper
