#pragma once
#include "engine/describe.h"

namespace Viza {

/// What a red badge can count. The index beside it says which one: a tower's type, a stage, a mission's id …
DEFINE_ENUM(NotificationType, None, CustomerSupport, MainQuestCompletable, InboxUnread, AttendanceReceivable,
            UserProgress, DailyQuestCompletable, DailyQuestRenewable, NewClanMessage, ShopDailyFreeItem,
            ShopDailyRefresh, TowerUpgradeable, TowerNewAcquired, KingTowerUpgradeable, KingTowerNewAcquired,
            EmoticonNewAcquired, TrophyRoadReward, BattleBoostAvailable, QuorinBoxOpenAvailable,
            DungeonHeartAvailable, DungeonStageReward, DungeonChapterReward, DungeonWeeklyRepeatReward,
            DungeonWeeklyFinalReward, DungeonClanRepeatReward, DungeonClanFinalReward, AdBuffAvailable,
            AdCoinAvailable, AdStoreProductRemained, NewDailyQuestCompleted, NewWeeklyQuestCompleted,
            NewQuestLargeAdBoxCompleted, GrowthPopupAvailable, ClaimableSeasonReward,
            SevenDaysMissionCompleted, SevenDaysMissionReward)

}  // namespace Viza
