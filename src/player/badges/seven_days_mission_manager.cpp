#include "player/badges/seven_days_mission_manager.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "records/quests/seven_days_mission_helper.h"

namespace Viza::SevenDaysMissionManager {

namespace {

/// Updates the badges of the seven days' missions when the missions or the player's progress change.
struct BadgeUpdater : Referable {
  BadgeUpdater() {
    PlayerData::instance().SevenDaysMissionChanged.Add(this, &CheckCompletedSevenDaysMission);
    PlayerData::instance().GameProgressChanged.Add(this,
                                                   [](ProgressType) { CheckCompletedSevenDaysMission(); });
  }
};
const PerWorld<std::unique_ptr<BadgeUpdater>> s_badgeUpdater;

void PublishClaimableBadge(NotificationType type, int id, bool isClaimable) {
  AppService::UINotification().Publish(type, id, isClaimable ? 1 : 0);
}

/// Updates the badges of all days. Clears those of locked days, because they may still be set after a restart
/// of the missions.
void CheckMissionCompleted(const PlayerData_SevenDaysMission& missions) {
  const QuestFacts facts = CurrentQuestFacts();
  for (int day = 0; day < std::ssize(missions.daysTabList); ++day)
    for (const SevenDaysMission_MissionInfo& mission : missions.daysTabList[static_cast<std::size_t>(day)])
      PublishClaimableBadge(
          NotificationType::SevenDaysMissionCompleted, mission.id,
          day <= missions.daysTabUnlockIndex && SevenDaysMissionHelper::IsClaimable(facts, mission));
}

void CheckRewardClaimable(const SevenDaysMission_MainReward& rewards) {
  for (const SevenDaysMission_MainRewardInfo& reward : rewards.rewardList)
    PublishClaimableBadge(NotificationType::SevenDaysMissionReward, reward.id,
                          !reward.isDone && rewards.currentStepPoint >= reward.missionStepPoint);
}

}  // namespace

void OnEnabled() { s_badgeUpdater.Get() = std::make_unique<BadgeUpdater>(); }
void OnDisabled() { s_badgeUpdater.Get().reset(); }

void CheckCompletedSevenDaysMission() {
  const auto& missions = PlayerData::instance().sevenDaysMission;
  if (SevenDaysMissionHelper::IsLimitTimeOver(missions) ||
      !SealedContentsManager::instance().IsUnsealed(SealedContentsTypes::SevenDaysMission).Unsealed)
    return;
  CheckMissionCompleted(*missions);
  CheckRewardClaimable(missions->mainReward);
}

}  // namespace Viza::SevenDaysMissionManager
