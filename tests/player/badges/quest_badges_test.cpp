#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "fixtures/one_world.h"
#include "player/badges/quest_manager.h"
#include "player/badges/seven_days_mission_manager.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "rules/quests/quest_kinds.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// A player who has played enough games to open quests and missions.
class QuestBadges : public OneWorld {
 protected:
  QuestBadges() {
    AppService::instance();
    player.gameProgress.Set(ProgressType::GamePlayed, 100);
    player.gameProgress.Set(ProgressType::MergeCount, 30);
  }
  static int GetBadgeCount(NotificationType type, int index = 0) {
    return AppService::UINotification().RequestCacheEach(type, index);
  }
  static QuestDaily Merge(int times, bool isDone = false) {
    QuestDaily quest;
    quest.type = "MergeTower";
    quest.maxValue = times;
    quest.isDone = isDone;
    return quest;
  }

  PlayerData& player = PlayerData::instance();
};

TEST_F(QuestBadges, CountClaimableQuestsWhileEnabled) {
  player.quest_daily = {.quests = {Merge(20), Merge(30), Merge(31), Merge(10, true)}};
  QuestManager::OnEnabled();
  player.InvokeGameProgressChanged(ProgressType::MergeCount);
  EXPECT_EQ(GetBadgeCount(NotificationType::NewDailyQuestCompleted), 2);

  QuestManager::OnDisabled();
  player.gameProgress.Set(ProgressType::MergeCount, 31);
  player.InvokeGameProgressChanged(ProgressType::MergeCount);
  EXPECT_EQ(GetBadgeCount(NotificationType::NewDailyQuestCompleted), 2);
}

TEST_F(QuestBadges, AreHiddenWhileQuestsAreSealed) {
  player.gameProgress.Set(ProgressType::GamePlayed, 0);
  player.quest_daily = {.quests = {Merge(20)}};
  QuestManager::DailyQuestChanged->Add(&player, [] { ADD_FAILURE(); });
  QuestManager::CheckCompletedQuest();
  EXPECT_EQ(GetBadgeCount(NotificationType::NewDailyQuestCompleted), 0);
}

TEST_F(QuestBadges, IgnoreAdvertisementsAfterTheDailyLimit) {
  player.gameProgress.Set(ProgressType::AdWatched, 20);
  player.quest_largeAdBox = {.maxValue = 5, .dayLimitCount = 1};
  QuestManager::CheckCompletedQuest();
  EXPECT_EQ(GetBadgeCount(NotificationType::NewQuestLargeAdBoxCompleted), 1);
  player.quest_largeAdBox->dayLimitCount = 0;
  QuestManager::CheckCompletedQuest();
  EXPECT_EQ(GetBadgeCount(NotificationType::NewQuestLargeAdBoxCompleted), 0);
}

TEST_F(QuestBadges, CountMissionsAfterATowerUpgrade) {
  player.normalTowers = {{{VizaType::Fire, 3}}};
  player.sevenDaysMission = {
      .totalLimitTimestamp = TimeHelper::NowTimestamp() + 9,
      .daysTabList = {
          {{.id = 1, .type = "ReachLevelAnyTower", .missionCondition1 = 4, .missionCondition2 = 1}}}};
  SevenDaysMissionManager::CheckCompletedSevenDaysMission();
  EXPECT_EQ(GetBadgeCount(NotificationType::SevenDaysMissionCompleted, 1), 0);
  PlayerCache::instance().UpdateSingleViza(VizaType::Fire, 0, 1);
  SevenDaysMissionManager::CheckCompletedSevenDaysMission();
  EXPECT_EQ(GetBadgeCount(NotificationType::SevenDaysMissionCompleted, 1), 1);
}

TEST_F(QuestBadges, CountMissionsOfUnlockedDaysOnly) {
  player.gameProgress.Set(ProgressType::LoginDaily, 3);
  const auto login = [](int id, int days, bool isDone = false) {
    return SevenDaysMission_MissionInfo{
        .id = id, .type = "Login", .missionCondition1 = days, .isDone = isDone};
  };
  player.sevenDaysMission = {
      .totalLimitTimestamp = TimeHelper::NowTimestamp() + 9,
      .daysTabUnlockIndex = 1,
      .mainReward = {.currentStepPoint = 100,
                     .rewardList = {{.id = 1, .missionStepPoint = 100}, {.id = 2, .missionStepPoint = 101}}},
      .daysTabList = {{login(101, 3), login(102, 4), login(103, 1, true)}, {login(201, 1)}, {login(301, 1)}}};
  SevenDaysMissionManager::CheckCompletedSevenDaysMission();
  const std::pair<int, int> missions[] = {{101, 1}, {102, 0}, {103, 0}, {201, 1}, {301, 0}};
  for (const auto& [id, count] : missions)
    EXPECT_EQ(GetBadgeCount(NotificationType::SevenDaysMissionCompleted, id), count) << id;
  EXPECT_EQ(GetBadgeCount(NotificationType::SevenDaysMissionReward, 1), 1);
  EXPECT_EQ(GetBadgeCount(NotificationType::SevenDaysMissionReward, 2), 0);

  player.sevenDaysMission->daysTabUnlockIndex = 0;  // the missions have restarted
  SevenDaysMissionManager::CheckCompletedSevenDaysMission();
  EXPECT_EQ(GetBadgeCount(NotificationType::SevenDaysMissionCompleted, 201), 0);
}

}  // namespace
}  // namespace Viza
