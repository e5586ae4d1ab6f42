#include "player/badges/quest_manager.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/player_data.h"
#include "records/quests/new_quest_helper.h"

namespace Viza::QuestManager {

namespace {

/// Updates the badges for completed quests when quests or progress change, as long as this object exists.
struct BadgeUpdater : Referable {
  BadgeUpdater() {
    PlayerData::instance().QuestStatusChanged.Add(this, [](NewQuestFrequencyType) { CheckCompletedQuest(); });
    PlayerData::instance().GameProgressChanged.Add(this, [](ProgressType) { CheckCompletedQuest(); });
  }
};
const PerWorld<std::unique_ptr<BadgeUpdater>> s_badgeUpdater;

template <class Record, class Count>
void RaiseChangedAndUpdateBadge(const std::optional<Record>& quests, const Event<>& changed,
                                NotificationType badge, Count count) {
  if (!quests || !SealedContentsManager::instance().IsUnsealed(SealedContentsTypes::Quest).Unsealed) return;
  changed.Raise();
  AppService::UINotification().Publish(badge, 0, count());
}

}  // namespace

void OnEnabled() { s_badgeUpdater.Get() = std::make_unique<BadgeUpdater>(); }
void OnDisabled() { s_badgeUpdater.Get().reset(); }

void CheckCompletedQuest() {
  CheckCompletedQuestLargeAdBox();
  CheckCompletedDailyQuest();
  CheckCompletedWeeklyQuest();
}

void CheckCompletedQuestLargeAdBox() {
  const PlayerData& player = PlayerData::instance();
  RaiseChangedAndUpdateBadge(
      player.quest_largeAdBox, LargeAdBoxQuestChanged, NotificationType::NewQuestLargeAdBoxCompleted, [&] {
        return !QuestLargeAdBoxExtension::IsDayLimitExceeded(*player.quest_largeAdBox) &&
               QuestLargeAdBoxExtension::IsQuestGoalSatisfied(*player.quest_largeAdBox, player.gameProgress);
      });
}

void CheckCompletedDailyQuest() {
  const PlayerData& player = PlayerData::instance();
  RaiseChangedAndUpdateBadge(player.quest_daily, DailyQuestChanged, NotificationType::NewDailyQuestCompleted,
                             [&] {
                               return QuestDailyExtension::GetCompletableCount(
                                   player.quest_daily, player.gameProgress, player.MaxBattleTrophy());
                             });
}

void CheckCompletedWeeklyQuest() {
  const PlayerData& player = PlayerData::instance();
  RaiseChangedAndUpdateBadge(player.quest_weekly, WeeklyQuestChanged,
                             NotificationType::NewWeeklyQuestCompleted, [&] {
                               return QuestWeeklyExtension::GetCompletableCount(
                                   player.quest_weekly, player.gameProgress, player.MaxBattleTrophy());
                             });
}

}  // namespace Viza::QuestManager
