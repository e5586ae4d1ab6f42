#include "lobby/scene/daily_contents.h"

#include <algorithm>

#include "engine/format.h"
#include "engine/log.h"
#include "lobby/battle/battle_panel.h"
#include "lobby/scene/main_scene.h"
#include "player/backend/quest_component.h"
#include "player/backend/shop_component.h"
#include "player/badges/attendance_badge.h"
#include "player/badges/quest_manager.h"
#include "player/badges/seven_days_mission_manager.h"
#include "player/lobby/leaderboard_requests.h"
#include "player/player_data.h"
#include "player/session/online_manager.h"
#include "records/quests/new_quest_helper.h"
#include "records/quests/seven_days_mission_helper.h"

namespace Viza {

/// Sends a request and repeats it until the server has replied or refused. Calls `publish` after a reply.
static void RequestWithRetries(MainScene& scene, void (*check)(QuestComponent::OnCheck, ErrorAction),
                               void (*publish)(), std::string_view warning) {
  scene.StartRoutine(RunWithRetries([=](const RequestCallback& end) {
    check(
        [=](bool) {
          publish();
          end(RequestResult::Succeeded);
        },
        [=](RequestResult result) {
          LogWarning(warning);
          end(result);
        });
  }));
}

/// Requests the seven-day missions if they are missing, if their next day has begun, or if they have ended.
static void ReceiveSevenDaysMissionData(MainScene& scene) {
  const auto& mission = PlayerData::instance().sevenDaysMission;
  const std::int64_t left = mission ? SevenDaysMissionHelper::GetLeftSecsNextDays(*mission) : 0;
  if (mission) Log(Format("@@@ CheckSevenDaysMission - DATA EXIST leftSecsNextDays:{0}", left));
  if (left > 0) return SevenDaysMissionManager::CheckCompletedSevenDaysMission();
  RequestWithRetries(scene, QuestComponent::CheckSevenDaysMission,
                     SevenDaysMissionManager::CheckCompletedSevenDaysMission,
                     "@@@ CheckSevenDaysMission ERROR");
}

static void ReceiveQuestData(MainScene& scene) {
  QuestManager::CheckCompletedQuest();  // updates the badges of quests that are already loaded
  const PlayerData& player = PlayerData::instance();
  if (QuestDailyExtension::GetLeftSecs(player.quest_daily) < 1)
    RequestWithRetries(scene, QuestComponent::CheckQuestDaily, QuestManager::CheckCompletedDailyQuest,
                       "@@@ ReceiveQuestData Daily ERROR");
  if (QuestWeeklyExtension::GetLeftSecs(player.quest_weekly) < 1)
    RequestWithRetries(scene, QuestComponent::CheckQuestWeekly, QuestManager::CheckCompletedWeeklyQuest,
                       "@@@ ReceiveQuestData WEEKLY ERROR");
  if (!player.quest_largeAdBox || QuestLargeAdBoxExtension::GetLeftSecs(*player.quest_largeAdBox) < 1)
    RequestWithRetries(scene, QuestComponent::CheckQuestLargeAdBox,
                       QuestManager::CheckCompletedQuestLargeAdBox, "@@@ ReceiveQuestData LargeAdBox ERROR");
}

static void RequestMissingDeals(MainScene& scene) {
  const PlayerData& player = PlayerData::instance();
  const auto requestIfMissing = [&scene](bool isLoaded, void (*check)(QuestComponent::OnCheck, ErrorAction)) {
    if (!isLoaded) RequestWithRetries(scene, check, [] {}, "Loading a deal of the shop failed");
  };
  requestIfMissing(player.dailyDeal.has_value(), ShopComponent::CheckDailyDeal);
  requestIfMissing(player.legend_deal.has_value(), ShopComponent::CheckLegendDeal);
  requestIfMissing(player.freeDiamondDeal.has_value(), ShopComponent::CheckFreeDiamondDeal);
  requestIfMissing(player.specialDeal.has_value(), [](QuestComponent::OnCheck onCheck, ErrorAction onError) {
    ShopComponent::CheckSpecialDeal(std::move(onCheck), std::move(onError), "lobby");
  });
}

/// Requests a leaderboard group for the player. `end` gets RequestResult::Succeeded if they belong to one
/// afterwards.
static Routine JoinLeaderboardGroup(RequestCallback end) {
  co_await LeaderboardRequests::GetLocalLeaderboard(LocalLeaderboardRequestType::Allocate, "");
  end(PlayerData::instance().NeedNewAllocateLeaderboard() ? RequestResult::NoReply
                                                          : RequestResult::Succeeded);
}

void DailyContents::UpdateAndScheduleNext(MainScene& scene) {
  if (BattlePanel* page = scene.GetPanel<BattlePanel>()) page->RefreshShopShortcut();
  ReceiveSevenDaysMissionData(scene);
  ReceiveQuestData(scene);
  RequestMissingDeals(scene);
  UpdateAttendanceBadge();
  if (PlayerData::instance().NeedNewAllocateLeaderboard())  // there is no group yet, or its period has ended
    scene.StartRoutine(RunWithRetries(
        [&scene](const RequestCallback& end) { scene.StartRoutine(JoinLeaderboardGroup(end)); }));
  const auto tomorrow = TimeHelper::NextDailyTime() + std::chrono::seconds(1);
  scene.AddSceneSchedule(TimeHelper::ToTimestamp(tomorrow),
                         [&scene] { scene.StartRoutine(scene.UpdateForNewDay()); });
}

void DailyContents::RestartSessionIfClockSetBack(const MainScene& scene) {
  constexpr int kMaxClockCorrectionSeconds = 3'600;  // smaller corrections of the clock are ignored
  static PerWorld<int> latest = 0;                   // the latest time that a lobby has seen, in Unix seconds
  const int now = TimeHelper::NowTimestamp();
  latest = std::max(*latest, now);
  if (now >= latest - kMaxClockCorrectionSeconds || !scene.IsIdle() || !OnlineManager::instance) return;
  latest = now;
  OnlineManager::instance->Reset("the device's clock was set back");
}

}  // namespace Viza
