#pragma once
#include "records/functions/server_function.h"
#include "records/player_records.h"
#include "records/quests.h"
#include "rules/quests/quest_types.h"

// Functions for quests, achievements, missions and daily rewards.

namespace Viza::Functions {

struct CompleteQuest {
  static constexpr CallLog kLog{"completeQuest", "added failed(2): "};
  int questId = 0;  // id of a MainQuest
  SERVER_CALL(CompleteQuest, GrantedReward, questId)
};
struct CompleteAchievement {
  static constexpr CallLog kLog{"completeAchievement", "added failed(2): "};
  AchievementType achievementType{};
  int step = 0;
  SERVER_CALL(CompleteAchievement, GrantedReward, achievementType, step)
};

// ---- The calendar of daily rewards

/// The player's new position in the calendar, and the reward. The reward is empty if the requested day can't
/// be claimed now.
struct AttendedDay : GrantedReward {
  int newAttendanceId = 0;
  int newPrevAttendanceId = 0;
  int newIndex = 0;
  int newTimestamp = 0;
};
BOOST_DESCRIBE_STRUCT(AttendedDay, (GrantedReward),
                      (newAttendanceId, newPrevAttendanceId, newIndex, newTimestamp))

struct RequestAttendance {
  static constexpr CallLog kLog{"requestAttendance", "added failed(2): "};
  int attendanceId = 0;
  int dayIdx = 0;
  SERVER_CALL(RequestAttendance, AttendedDay, attendanceId, dayIdx)
};

// ---- Daily and weekly quests

struct DailyQuestNews {
  std::optional<QuestSet> questDaily;
  bool refreshed = false;
};
BOOST_DESCRIBE_STRUCT(DailyQuestNews, (), (questDaily, refreshed))

struct WeeklyQuestNews {
  std::optional<QuestSet> questWeekly;
  bool refreshed = false;
};
BOOST_DESCRIBE_STRUCT(WeeklyQuestNews, (), (questWeekly, refreshed))

PLAIN_CALL(CheckQuestDaily, DailyQuestNews, "checkQuestDaily", "check failed(2): ")
PLAIN_CALL(CheckQuestWeekly, WeeklyQuestNews, "checkQuestWeekly", "check failed(2): ")

struct QuestDone {
  static constexpr CallLog kLog{"questDone", "added failed(2): "};
  NewQuestFrequencyType questFrequencyType{};
  int questId = 0;
  SERVER_CALL(QuestDone, GrantedReward, questFrequencyType, questId)
};

struct ReplacedQuest {
  std::optional<QuestSet> questObject;  // all quests of the day or week
};
BOOST_DESCRIBE_STRUCT(ReplacedQuest, (), (questObject))

struct RefreshQuest {
  static constexpr CallLog kLog{"requestRefreshQuest", "check failed(2): "};
  int questIndex = 0;
  NewQuestFrequencyType questFrequencyType{};
  int questId = 0;  // the quest that the player sees at this index
  SERVER_CALL(RefreshQuest, ReplacedQuest, questIndex, questFrequencyType, questId)
};

// ---- The quest for watching advertisements

struct LargeAdBoxNews {
  std::optional<PlayerData_QuestLargeAdBox> questLargeAdBox;
  bool refreshed = false;
};
BOOST_DESCRIBE_STRUCT(LargeAdBoxNews, (), (questLargeAdBox, refreshed))

struct PaidLargeAdBox : GrantedReward {
  std::optional<PlayerData_QuestLargeAdBox> questLargeAdBox;
};
BOOST_DESCRIBE_STRUCT(PaidLargeAdBox, (GrantedReward), (questLargeAdBox))

PLAIN_CALL(CheckQuestLargeAdBox, LargeAdBoxNews, "checkQuestLargeAdBox", "check failed(2): ")
PLAIN_CALL(CompleteQuestLargeAdBox, PaidLargeAdBox, "completeQuestLargeAdBox", "added failed(2): ")

// ---- The seven-day missions

struct SevenDaysNews {
  std::optional<PlayerData_SevenDaysMission> sevenDaysMission;
  bool refreshed = false;
};
BOOST_DESCRIBE_STRUCT(SevenDaysNews, (), (sevenDaysMission, refreshed))

struct PaidMission : GrantedReward {
  std::optional<PlayerData_SevenDaysMission> sevenDaysMission;
};
BOOST_DESCRIBE_STRUCT(PaidMission, (GrantedReward), (sevenDaysMission))

PLAIN_CALL(CheckSevenDaysMission, SevenDaysNews, "checkSevenDaysMission", "check failed(2): ")
struct SevenDaysMissionDone {
  static constexpr CallLog kLog{"sevenDaysMissionDone", "added failed(2): "};
  int missionId = 0;
  SERVER_CALL(SevenDaysMissionDone, PaidMission, missionId)
};
struct SevenDaysMissionClaimReward {
  static constexpr CallLog kLog{"sevenDaysMissionClaimReward", "added failed(2): "};
  int rewardListItemId = 0;
  SERVER_CALL(SevenDaysMissionClaimReward, PaidMission, rewardListItemId)
};

}  // namespace Viza::Functions
