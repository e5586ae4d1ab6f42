#pragma once
#include <string>
#include <vector>

#include "engine/describe.h"

// Quests and missions as the server sends them. Times are Unix seconds. `type` is the name of a NewQuestType;
// in the seven-day missions, the name of a SevenDaysMissionType.

namespace Viza {

/// A daily or weekly quest.
struct IQuestData {
  int id = 0;
  int index = 0;
  int reqTrophy = 0;
  std::string type;
  int maxValue = 0;
  int rewardId = 0;
  int startValue = 0;  // the progress counter's value when the quest was assigned
  bool isDone = false;
  int refreshCount = 0;  // how often it can still be replaced
  std::string extraType;
  std::string extraData;
};
BOOST_DESCRIBE_STRUCT(IQuestData, (),
                      (id, index, reqTrophy, type, maxValue, rewardId, startValue, isDone, refreshCount,
                       extraType, extraData))

/// The player's current daily or weekly quests.
struct QuestSet {
  int updatedAt = 0;
  int nextRefreshTimestamp = 0;
  std::vector<IQuestData> quests;
};
BOOST_DESCRIBE_STRUCT(QuestSet, (), (updatedAt, nextRefreshTimestamp, quests))

using QuestDaily = IQuestData;
using QuestWeekly = IQuestData;
using PlayerData_QuestDaily = QuestSet;
using PlayerData_QuestWeekly = QuestSet;

/// A quest that counts watched advertisements.
struct PlayerData_QuestLargeAdBox {
  int updatedAt = 0;
  int nextRefreshTimestamp = 0;
  int reqTrophy = 0;
  int maxValue = 0;
  int rewardId = 0;
  int startValue = 0;
  int dayLimitCount = 0;  // completions left today
};
BOOST_DESCRIBE_STRUCT(PlayerData_QuestLargeAdBox, (),
                      (updatedAt, nextRefreshTimestamp, reqTrophy, maxValue, rewardId, startValue,
                       dayLimitCount))

struct SevenDaysMission_MissionInfo {
  int id = 0;
  std::string type;
  int missionCondition1 = 0;
  int missionCondition2 = 0;
  int missionPoint = 0;
  int rewardId = 0;
  bool isDone = false;
};
BOOST_DESCRIBE_STRUCT(SevenDaysMission_MissionInfo, (),
                      (id, type, missionCondition1, missionCondition2, missionPoint, rewardId, isDone))

struct SevenDaysMission_MainRewardInfo {
  int id = 0;
  int missionStepPoint = 0;
  int rewardId = 0;
  bool isDone = false;
};
BOOST_DESCRIBE_STRUCT(SevenDaysMission_MainRewardInfo, (), (id, missionStepPoint, rewardId, isDone))

struct SevenDaysMission_MainReward {
  int currentStepPoint = 0;
  int maxStepPoint = 0;
  std::vector<SevenDaysMission_MainRewardInfo> rewardList;
};
BOOST_DESCRIBE_STRUCT(SevenDaysMission_MainReward, (), (currentStepPoint, maxStepPoint, rewardList))

struct PlayerData_SevenDaysMission {
  int initTimestamp = 0;
  int totalLimitTimestamp = 0;
  int day2UnlockTimestamp = 0;
  int day3UnlockTimestamp = 0;
  int day4UnlockTimestamp = 0;
  int day5UnlockTimestamp = 0;
  int day6UnlockTimestamp = 0;
  int day7UnlockTimestamp = 0;
  int daysTabUnlockIndex = 0;  // the last open day, counted from 0
  SevenDaysMission_MainReward mainReward;
  std::vector<std::vector<SevenDaysMission_MissionInfo>> daysTabList;  // the missions of each day
};
BOOST_DESCRIBE_STRUCT(PlayerData_SevenDaysMission, (),
                      (initTimestamp, totalLimitTimestamp, day2UnlockTimestamp, day3UnlockTimestamp,
                       day4UnlockTimestamp, day5UnlockTimestamp, day6UnlockTimestamp, day7UnlockTimestamp,
                       daysTabUnlockIndex, mainReward, daysTabList))

}  // namespace Viza
