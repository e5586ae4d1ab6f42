#pragma once
#include "records/functions/server_function.h"
#include "records/player_records.h"
#include "records/quests.h"
#include "rules/quests/quest_types.h"

// Functions for quests, achievements, missions and daily rewards.

namespace Viza::Functions {

struct CompleteQuest {
  static constexpr CallLogTexts kLog{"completeQuest", "added failed(2): "};
  int questId = 0;  // id of a MainQuest
  SERVER_CALL(CompleteQuest, GrantedReward, questId)
};
struct CompleteAchievement {
  static constexpr CallLogTexts kLog{"completeAchievement", "added failed(2): "};
  AchievementType achievementType{};
  int step = 0;
  SERVER_CALL(CompleteAchievement, GrantedReward, achievementType, step)
};

// ---- The calendar of daily rewards

/// The player's new position in the calendar, and the reward. The reward is empty if the requested day can't
/// be claimed now.
struct AttendanceReply : GrantedReward {
  int newAttendanceId = 0;
  int newPrevAttendanceId = 0;
  int newIndex = 0;      // the day in the calendar, from 0
  int newTimestamp = 0;  // when the next reward can be claimed, in Unix seconds
};
BOOST_DESCRIBE_STRUCT(AttendanceReply, (GrantedReward),
                      (newAttendanceId, newPrevAttendanceId, newIndex, newTimestamp))

struct RequestAttendance {
  static constexpr CallLogTexts kLog{"requestAttendance", "added failed(2): "};
  int attendanceId = 0;
  int dayIdx = 0;
  SERVER_CALL(RequestAttendance, AttendanceReply, attendanceId, dayIdx)
};

// ---- Daily and weekly quests

struct DailyQuestReply {
  std::optional<QuestSet> questDaily;
  bool refreshed = false;
};
BOOST_DESCRIBE_STRUCT(DailyQuestReply, (), (questDaily, refreshed))

struct WeeklyQuestReply {
  std::optional<QuestSet> questWeekly;
  bool refreshed = false;
};
BOOST_DESCRIBE_STRUCT(WeeklyQuestReply, (), (questWeekly, refreshed))

PLAIN_CALL(CheckQuestDaily, DailyQuestReply, "checkQuestDaily", "check failed(2): ")
PLAIN_CALL(CheckQuestWeekly, WeeklyQuestReply, "checkQuestWeekly", "check failed(2): ")

struct QuestDone {
  static constexpr CallLogTexts kLog{"questDone", "added failed(2): "};
  NewQuestFrequencyType questFrequencyType{};
  int questId = 0;
  SERVER_CALL(QuestDone, GrantedReward, questFrequencyType, questId)
};

struct RefreshQuestReply {
  std::optional<QuestSet> questObject;  // all quests of the day or week
};
BOOST_DESCRIBE_STRUCT(RefreshQuestReply, (), (questObject))

struct RefreshQuest {
  static constexpr CallLogTexts kLog{"requestRefreshQuest", "check failed(2): "};
  int questIndex = 0;
  NewQuestFrequencyType questFrequencyType{};
  int questId = 0;  // the quest that the player sees at this index
  SERVER_CALL(RefreshQuest, RefreshQuestReply, questIndex, questFrequencyType, questId)
};

// ---- The quest for watching advertisements

struct LargeAdBoxReply {
  std::optional<PlayerData_QuestLargeAdBox> questLargeAdBox;
  bool refreshed = false;
};
BOOST_DESCRIBE_STRUCT(LargeAdBoxReply, (), (questLargeAdBox, refreshed))

struct ClaimLargeAdBoxReply : GrantedReward {
  std::optional<PlayerData_QuestLargeAdBox> questLargeAdBox;
};
BOOST_DESCRIBE_STRUCT(ClaimLargeAdBoxReply, (GrantedReward), (questLargeAdBox))

PLAIN_CALL(CheckQuestLargeAdBox, LargeAdBoxReply, "checkQuestLargeAdBox", "check failed(2): ")
PLAIN_CALL(CompleteQuestLargeAdBox, ClaimLargeAdBoxReply, "completeQuestLargeAdBox", "added failed(2): ")

// ---- The seven-day missions

struct SevenDaysReply {
  std::optional<PlayerData_SevenDaysMission> sevenDaysMission;
  bool refreshed = false;
};
BOOST_DESCRIBE_STRUCT(SevenDaysReply, (), (sevenDaysMission, refreshed))

struct SevenDaysMissionReply : GrantedReward {
  std::optional<PlayerData_SevenDaysMission> sevenDaysMission;
};
BOOST_DESCRIBE_STRUCT(SevenDaysMissionReply, (GrantedReward), (sevenDaysMission))

PLAIN_CALL(CheckSevenDaysMission, SevenDaysReply, "checkSevenDaysMission", "check failed(2): ")
struct SevenDaysMissionDone {
  static constexpr CallLogTexts kLog{"sevenDaysMissionDone", "added failed(2): "};
  int missionId = 0;
  SERVER_CALL(SevenDaysMissionDone, SevenDaysMissionReply, missionId)
};
struct SevenDaysMissionClaimReward {
  static constexpr CallLogTexts kLog{"sevenDaysMissionClaimReward", "added failed(2): "};
  int rewardListItemId = 0;
  SERVER_CALL(SevenDaysMissionClaimReward, SevenDaysMissionReply, rewardListItemId)
};

}  // namespace Viza::Functions
