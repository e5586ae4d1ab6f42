#pragma once
#include "rules/quests/quest_types.h"

namespace Viza {

/// The goals of the quests in QuestBundle. BeginingOfQuest and BeginingOfDailyQuest are always reached. `All`
/// isn't a goal: it is an argument of the event QuestFactorChanged, and means all goals.
DEFINE_ENUM(QuestType, None, WinCount, GoldEarned, GoldSpent, GamePlayed, PvpPlayed, CoopPlayed,
            AnyTowerClassLevel, KillMonstersCount, KillBossesCount, KillBossSpecificCount, BuyDailyDealItem,
            ActiveSkillUsed, RefreshDailyDeal, UpgradeAnyNormalTower, BuyCoopChest, AchievePvpTier,
            BeginingOfQuest, CollectCommonTowers, CollectRareTowers, CollectEpicTowers, CollectLegendTowers,
            UpgradeAnyKingTower, EquipNormalTower, MaximumCoopWave, TryBattleBoost, NormalTowerSummonedCount,
            Dot7SummonedCount, MergeCount, BeginingOfDailyQuest, MirrorPlayed, DungeonPlayed, DungeonCleared,
            WeeklyDungeonPlayed, WeeklyDungeonCleared, All)

/// The goals of daily and weekly quests.
DEFINE_ENUM(NewQuestType, None, PlayAnyMode, BossKill, MonsterKill, SummonTower, PlayBattleMode,
            PlayDungeonMode, WinBattleMode, ClearDungeonMode, AnyAdWatched, MergeTower, BuyDailyDeal,
            RefreshDailyDeal, OpenQuoriChest, PowerUpTower, EarnTrophy, ConsumeCoin, ConsumeDiamond,
            OpenAnyChest, AcquireAnyTower, AcquireCommonTower, AcquireRareTower, AcquireEpicTower,
            AcquireLegendTower, AchieveLevel, DailyQuestClear)

DEFINE_ENUM(SevenDaysMissionType, None, Login, PlayBattleMode, ClearDungeonLevelAtFloor, KillMonsters,
            KillBosses, ReachTotalDiamonds, OpenShopChests, AcquireTowersAboveGrade, ReachLevelAnyTower,
            ExceedCriticalDamage)

DEFINE_ENUM(AchievementType, None, WinCount, GamePlayed, KillMonstersCount, KillBossesCount, BuyDailyDealItem,
            ActiveSkillUsed, UpgradeAnyNormalTower, UpgradeAnyKingTower, PvpPlayed, CoopPlayed, DungeonPlayed,
            DungeonCleared, WeeklyDungeonPlayed, WeeklyDungeonCleared, MirrorPlayed, NormalTowerSummonedCount,
            Dot7SummonedCount, MergeCount)

/// The counters of a player's progress. Don't rename them, because the saved records contain their names.
/// `All` isn't a counter: it is an argument of the event GameProgressChanged, and means all counters.
DEFINE_ENUM(ProgressType, None, WinCount, LoseCount, GoldEarned, GoldSpent, GamePlayed, PvpPlayed, CoopPlayed,
            KillMonstersCount, KillBossesCount, KillBossSpecificCount, BuyDailyDealItem, ActiveSkillUsed,
            RefreshDailyDeal, UpgradeAnyNormalTower, BuyCoopChest, UpgradeAnyKingTower, MaxWinningStreak,
            MirrorPlayed, NormalTowerSummonedCount, Dot7SummonedCount, MergeCount, PowerUpCount,
            TotalTrophyCount, AdWatched, NicknameChanged, DungeonPlayed, DungeonCleared, WeeklyDungeonPlayed,
            WeeklyDungeonCleared, CreateClan, JoinClan, LeaveClan, PlayWithBattle, PlayWithCoop,
            DailyQuestCleared, AcquireAnyKingTower, AcquireAnyTower, AcquireCommonTower, AcquireRareTower,
            AcquireEpicTower, AcquireLegendTower, OpenAnyChest, OpenDiamondChest, OpenLegendChest,
            OpenShopChest, ConsumeDiamond, ConsumeCoin, ConsumeRuby, AcquireDiamond, AcquireCoin, AcquireRuby,
            LevelAchieved, LoginDaily, All)

}  // namespace Viza
