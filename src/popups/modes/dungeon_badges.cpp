#include "popups/modes/dungeon_badges.h"

#include "core/app_service.h"
#include "records/dungeons/dungeon_chapter_helper.h"
#include "rules/dungeons/dungeon_helper.h"

namespace Viza {

static NotificationType NotificationTypeOf(const DungeonEntry& entry) {
  switch (entry.rewardType) {
    case EarnDungeonRewardType::Chapter:
      return NotificationType::DungeonChapterReward;
    case EarnDungeonRewardType::Weekly:
      return NotificationType::DungeonWeeklyRepeatReward;
    case EarnDungeonRewardType::WeeklyFinal:
      return DungeonHelper::IsClan(entry.id) ? NotificationType::DungeonClanFinalReward
                                             : NotificationType::DungeonWeeklyFinalReward;
    case EarnDungeonRewardType::Clan:
      return NotificationType::DungeonClanRepeatReward;
    default:
      return NotificationType::DungeonStageReward;
  }
}

static int NotificationIndexOf(const DungeonEntry& entry) {
  return entry.rewardType == EarnDungeonRewardType::Chapter
             ? DungeonChapterHelper::GetDungeonChapterIndex(entry.id)
             : DungeonHelper::GetDungeonStageIndex(entry.id);
}

void UpdateRewardBadges(const DungeonEntry& entry) {
  AppService::UINotification().Publish(NotificationTypeOf(entry), NotificationIndexOf(entry),
                                       entry.IsClaimable() ? 1 : 0);
}

void InitRewardBadge(RedBadge& badge, const DungeonEntry& entry) {
  badge.Init(RedBadgeType::RedDotOnly, RedBadgeCountType::Each, {NotificationTypeOf(entry)});
  badge.SetIndex(NotificationIndexOf(entry));
}

}  // namespace Viza
