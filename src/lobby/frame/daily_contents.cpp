#include "lobby/frame/daily_contents.h"

#include <algorithm>

#include "engine/format.h"
#include "engine/log.h"
#include "lobby/battle/battle_panel.h"
#include "lobby/frame/main_scene.h"
#include "player/backend/quest_component.h"
#include "player/badges/attendance_badge.h"
#include "player/badges/quest_manager.h"
#include "player/badges/seven_days_mission_manager.h"
#include "player/lobby/leaderboard_questions.h"
#include "player/player_data.h"
#include "player/session/online_manager.h"
#include "records/quests/new_quest_helper.h"
#include "records/quests/seven_days_mission_helper.h"

namespace Viza {

/// The next day of the mission opens by time alone; afterwards the server says what is open.
static void ReceiveSevenDaysMissionData() {
  const auto& mission = PlayerData::instance().sevenDaysMission;
  const std::int64_t left = mission ? SevenDaysMissionHelper::GetLeftSecsNextDays(*mission) : 0;
  if (mission) Log(Format("@@@ CheckSevenDaysMission - DATA EXIST leftSecsNextDays:{0}", left));
  if (left > 0) return SevenDaysMissionManager::CheckCompletedSevenDaysMission();
  QuestComponent::CheckSevenDaysMission(
      [](bool) { SevenDaysMissionManager::CheckCompletedSevenDaysMission(); },
      [] { LogWarning("@@@ CheckSevenDaysMission ERROR"); });
}

static void ReceiveQuestData() {
  QuestManager::CheckCompletedQuest();  // of what is known already
  const PlayerData& player = PlayerData::instance();
  const auto failed = [](std::string_view kind) {
    return [kind] { LogWarning(Format("@@@ ReceiveQuestData {0} ERROR", kind)); };
  };
  if (QuestDailyExtension::GetLeftSecs(player.quest_daily) < 1)
    QuestComponent::CheckQuestDaily([](bool) { QuestManager::CheckCompletedDailyQuest(); }, failed("Daily"));
  if (QuestWeeklyExtension::GetLeftSecs(player.quest_weekly) < 1)
    QuestComponent::CheckQuestWeekly([](bool) { QuestManager::CheckCompletedWeeklyQuest(); },
                                     failed("WEEKLY"));
  if (!player.quest_largeAdBox || QuestLargeAdBoxExtension::GetLeftSecs(*player.quest_largeAdBox) < 1)
    QuestComponent::CheckQuestLargeAdBox([](bool) { QuestManager::CheckCompletedQuestLargeAdBox(); },
                                         failed("LargeAdBox"));
}

/// Once the last group has ended.
static Routine JoinGroup() {
  constexpr float kBetweenTries = 60;
  while (PlayerData::instance().NeedNewAllocateLeaderboard()) {
    co_await LeaderboardQuestions::GetLocalLeaderboard(LocalLeaderboardRequestType::Allocate, "");
    co_await Seconds{kBetweenTries};
  }
}

void DailyContents::PublishAndSchedule(MainScene& scene) {
  if (BattlePanel* page = scene.GetPanel<BattlePanel>()) page->RefreshShopShortcut();
  ReceiveSevenDaysMissionData();
  ReceiveQuestData();
  PublishAttendanceReceivable();
  scene.Start(JoinGroup());
  const auto tomorrow = TimeHelper::NextDailyTime() + std::chrono::seconds(1);
  scene.AddSceneSchedule(TimeHelper::ToTimestamp(tomorrow), [&scene] { scene.Start(scene.BeginDay()); });
}

void DailyContents::WatchCalendar(const MainScene& scene) {
  constexpr int kTolerated = 3'600;  // seconds that nobody misses
  static PerWorld<int> latest = 0;   // that a lobby has seen
  const int now = TimeHelper::NowTimestamp();
  latest = std::max(*latest, now);
  if (now >= latest - kTolerated || !scene.IsIdle() || !OnlineManager::instance) return;
  latest = now;
  OnlineManager::instance->Reset("the calendar was set right");
}

}  // namespace Viza
