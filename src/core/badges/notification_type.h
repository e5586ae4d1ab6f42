#pragma once
#include "engine/describe.h"

namespace Viza {

/// The kinds of counts that a red badge can show. Each count also has an index, such as a tower's type, a
/// dungeon floor or a mission's id.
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
