#include <set>

#include "records/quests/achievement_helper.h"
#include "records/quests/new_quest_helper.h"
#include "records/quests/quest_helper.h"
#include "records/quests/seven_days_mission_helper.h"
#include "rules/quests/attendance_types.h"
#include "rules/quests/quest_kinds.h"
#include "services/content/content_validator.h"
#include "services/functions/quests/quest_pool.h"
#include "services/functions/quests/read_records.h"
#include "services/service_tables.h"
#include "texts/enum_texts.h"

// Checks of goals: quests, achievements, missions and attendance calendars.

namespace Viza {

void ContentValidator::CheckQuests() {
  const QuestBundle& bundle = title.questBundle();
  const std::string file = "questBundle.json: ";
  const auto quest = [&](const auto& one, const std::string& at) {
    ExpectReward(one.rewardId, at + ".rewardId");
    Expect(!Texts::questTypeToStringMap[one.type].empty(), at + ".type",
           "a type with a text in Texts::questTypeToStringMap");
    ExpectReachable(one.targetValue, QuestHelper::GetQuestProgress({}, one, GetQuestFacts(maxedOutPlayer)),
                    at + ".targetValue");
  };
  ExpectUnique(bundle.mainQuests, &MainQuest::id, file + "mainQuests");
  ExpectUnique(bundle.mainQuests, &MainQuest::questSequence, file + "mainQuests");
  ForEachRequired(bundle.mainQuests, file + "mainQuests", quest);
  ForEach(bundle.dailyQuestGroups, file + "dailyQuestGroups",
          [&](const DailyQuestGroup& group, const std::string& at) {
            ExpectUnique(group.dailyQuests, &DailyQuest::id, at + ".dailyQuests");
            ForEachRequired(group.dailyQuests, at + ".dailyQuests", quest);
          });
  ForEach(bundle.dailyQuestShopItemCatalogs, file + "dailyQuestShopItemCatalogs",
          [&](const DailyQuestShopItemCatalog& catalog, const std::string& at) {
            ExpectUnique(catalog.shopItems, &DailyQuestShopItem::itemId, at + ".shopItems");
            ForEachRequired(catalog.shopItems, at + ".shopItems",
                            [&](const DailyQuestShopItem& item, const auto& itemPath) {
                              ExpectReward(item.rewardId, itemPath + ".rewardId");
                            });
          });

  const auto pool = [&](const std::vector<QuestTemplate>& quests, int days, const std::string& at) {
    PlayerGameProgress maxProgress = maxedOutPlayer.gameProgress;
    // Players get a quest of type AchieveLevel only when they are close to the next level.
    maxProgress.Set(ProgressType::LevelAchieved, 1);
    // A daily quest of type DailyQuestClear doesn't count itself.
    maxProgress.Set(ProgressType::DailyQuestCleared, days * kQuestsPerSet - 1);
    for (const auto& [type, name] : kValues<NewQuestType>)
      Expect(type == NewQuestType::None || std::ranges::count(quests, type, &QuestTemplate::type) > 0, at,
             "a quest of type " + std::string(name));
    ForEachRequired(quests, at, [&](const QuestTemplate& one, const auto& location) {
      ExpectDiamondReward(one.rewardId, location + ".rewardId");
      ExpectReachable(one.maxValue,
                      maxProgress.GetProgressValue(NewQuestHelper::QuestTypeToProgressType(one.type)),
                      location + ".maxValue");
    });
  };
  pool(tables.quests.daily, 1, "quests.json: daily");
  pool(tables.quests.weekly, 7, "quests.json: weekly");
  ExpectReward(tables.quests.largeAdBox.rewardId, "quests.json: largeAdBox.rewardId");
  CheckAchievements();
}

void ContentValidator::CheckAchievements() {
  const std::vector<AchievementItem>& items = title.achievement().achievements;
  ExpectUnique(items, &AchievementItem::type, "achievement.json: achievements");
  ForEachRequired(
      items, "achievement.json: achievements", [&](const AchievementItem& item, const std::string& at) {
        Expect(!Texts::achievementTypeToStringMap[item.type].empty(), at + ".type",
               "a type with a text in Texts::achievementTypeToStringMap");
        // The real number of steps can be lower, because `expValue` can make later steps larger.
        const bool hasFewSteps =
            item.increment > 0 && (item.endValue - item.startValue) / item.increment < 1'000;
        Expect(hasFewSteps, at + ".increment", "a larger value, so that there are fewer than 1000 steps");
        Expect(hasFewSteps && item.Organized().size() > 5, at + ".endValue", "more than five steps");
        if (hasFewSteps && !item.Organized().empty())
          ExpectReachable(item.Organized().back().goal,
                          AchievementHelper::GetAchievementProgress(maxedOutPlayer, item), at + ".endValue");
        ForEachRequired(item.rewardIds, at + ".rewardIds", [&](int reward, const std::string& location) {
          ExpectDiamondReward(reward, location);
        });
      });
}

void ContentValidator::CheckMissions() {
  const PlayerData_SevenDaysMission& missions = tables.sevenDaysMission;
  const std::string file = "seven_days_mission.json: ";
  Expect(missions.daysTabList.size() == 7, file + "daysTabList", "seven days");
  PlayerDataRecords playerAtDeadline = maxedOutPlayer;
  // The missions end a week after the last day has opened.
  playerAtDeadline.gameProgress.Set(ProgressType::LoginDaily, 13);
  std::vector<SevenDaysMission_MissionInfo> all;
  ForEachRequired(missions.daysTabList, file + "daysTabList", [&](const auto& day, const std::string& at) {
    ForEachRequired(day, at, [&](const SevenDaysMission_MissionInfo& mission, const std::string& location) {
      all.push_back(mission);
      Expect(ValueOf<SevenDaysMissionType>(mission.type).has_value(), location + ".type",
             "a value of SevenDaysMissionType");
      ExpectDiamondReward(mission.rewardId, location + ".rewardId");
      Expect(SevenDaysMissionHelper::IsMissionGoalSatisfied(GetQuestFacts(playerAtDeadline), mission),
             location + ".missionCondition1, missionCondition2", "a goal that players can reach");
    });
  });
  ExpectUnique(all, &SevenDaysMission_MissionInfo::id, file + "missions of all days");
  int points = 0;
  for (const SevenDaysMission_MissionInfo& mission : all) points += mission.missionPoint;
  const auto& [current, maxPoints, rewards] = missions.mainReward;
  Expect(points == maxPoints, file + "mainReward.maxStepPoint",
         std::to_string(points) + ", the sum of all missionPoint values");
  ExpectUnique(rewards, &SevenDaysMission_MainRewardInfo::id, file + "mainReward.rewardList");
  ForEachRequired(rewards, file + "mainReward.rewardList",
                  [&](const SevenDaysMission_MainRewardInfo& step, const std::string& at) {
                    Expect(step.missionStepPoint <= points, at + ".missionStepPoint",
                           "at most " + std::to_string(points) + ", the sum of all missionPoint values");
                    ExpectReward(step.rewardId, at + ".rewardId");
                  });
}

void ContentValidator::CheckCalendars() {
  const std::vector<Attendance>& calendars = title.attendanceBundle().attendances;
  constexpr std::size_t kMaxCalendarDays = 28;  // the screen has space for 28 days
  Expect(std::ranges::count(calendars, AttendanceType::Normal, &Attendance::type) > 0,
         "attendanceBundle.json: attendances", "at least one of type Normal");
  ExpectUnique(calendars, &Attendance::id, "attendanceBundle.json: attendances");
  std::set<int> reached;
  for (const auto& [type, name] : kValues<AttendanceType>) {
    auto calendar = std::ranges::find(calendars, type, &Attendance::type);
    while (calendar != calendars.end() && reached.insert(calendar->id).second)
      calendar = std::ranges::find(calendars, calendar->nextAttendanceId, &Attendance::id);
  }
  ForEachRequired(calendars, "attendanceBundle.json: attendances",
                  [&](const Attendance& calendar, const auto& at) {
                    ForEachRequired(calendar.rewardIds, at + ".rewardIds",
                                    [&](int reward, const std::string& day) { ExpectReward(reward, day); });
                    Expect(calendar.rewardIds.size() <= kMaxCalendarDays, at + ".rewardIds",
                           "at most 28 days, which fit on the screen");
                    Expect(std::ranges::count(calendars, calendar.nextAttendanceId, &Attendance::id) == 1,
                           at + ".nextAttendanceId", "the id of a calendar");
                    Expect(reached.contains(calendar.id), at,
                           "another calendar with the nextAttendanceId " + std::to_string(calendar.id) +
                               ", because this isn't the first of its type");
                  });
}

}  // namespace Viza
