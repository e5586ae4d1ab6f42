/*
 * Checks the bookkeeping rules of the player's record types, mostly on plain values built in the
 * test. Common to many of them is how they treat repetition: counters add up, while steps, rewards
 * and names are accepted once. Missing entries yield 0 or -1 depending on the record. The season
 * test is the exception that works on the shared player, cache and title data.
 */
#include "records/player_records.h"

#include "engine/json.h"
#include "fixtures/one_world.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "records/leaderboard_records.h"
#include "records/lobby_records.h"
#include "records/player_dungeon.h"
#include "records/player_season.h"
#include "records/progress.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"

namespace Viza {

TEST(PlayerGameProgress, CountsBossesByKind) {
  PlayerGameProgress progress;
  const auto kind = ProgressType::KillBossSpecificCount;
  // The amount comes before the boss, so two calls add up to 4 for boss 3, which is the Hunter.
  // The -1 entry is separate and doesn't include the count of boss 3.
  progress.AddProgress(kind, 2, 3);
  progress.AddProgress(kind, 2, 3);
  progress.AddProgress(kind, 5, -1);
  progress.Set(ProgressType::MaxWinningStreak, 9, -1);
  // Set replaces the value even when the new one is lower; it doesn't keep a maximum.
  progress.Set(ProgressType::MaxWinningStreak, 7, -1);
  EXPECT_EQ(progress.GetBossProgressValue(BossType::Hunter), 4);
  EXPECT_EQ(progress.GetProgressValue("KillBossSpecificCount", 3), 4);
  EXPECT_EQ(progress.GetProgressValue(kind, -1), 5);
  EXPECT_EQ(progress.GetProgressValue(ProgressType::MaxWinningStreak), 7);
  EXPECT_EQ(progress.GetProgressValue(ProgressType::WinCount), 0);
}

TEST(PlayerAchievement, AcceptsEachStepOnceAndInOrder) {
  PlayerAchievement achievement;
  // A step is accepted if it equals the number of steps already taken. After step 0 that number is
  // 1, so both a repeated 0 and a premature 2 are refused and change nothing.
  EXPECT_TRUE(achievement.AddStep("WinCount", 0));
  EXPECT_FALSE(achievement.AddStep("WinCount", 0));
  EXPECT_FALSE(achievement.AddStep("WinCount", 2));
  EXPECT_EQ(achievement.GetStep(AchievementType::WinCount), 1);
}

TEST(PlayerDataSeason, FindsTheHighestClaimedTierOfEachTrack) {
  PlayerData_Season season;
  EXPECT_EQ(season.GetMaxRewardIndex(true), -1);
  // The lower tier is claimed last, so the result must be the maximum and not the latest. The
  // other track stays at -1.
  season.EarnedReward(4, true);
  season.EarnedReward(2, true);
  EXPECT_EQ(season.GetMaxRewardIndex(true), 4);
  EXPECT_EQ(season.GetMaxRewardIndex(false), -1);
}

using PlayerDataSeasonTest = OneWorld;

TEST_F(PlayerDataSeasonTest, ResettingTheSeasonClearsItsProgress) {
  TitleData::instance().Deserialize({{"season", R"({"number": 8})"}});
  PlayerCache::instance().AddCrowns(2);
  PlayerData_Season& season = PlayerData::instance().season;
  // The reference is to the shared player's season, so ResetSeason changes it too. The new number
  // 8 comes from the title data, and the crowns in the cache have to be cleared along with the
  // record.
  season = {.Number = 7, .PassQuori = true, .Crowns = 40, .EarnedFreeRewards = {1}};
  PlayerData::instance().ResetSeason();
  EXPECT_EQ(WriteJson(season), WriteJson(PlayerData_Season{.Number = 8}));
  EXPECT_EQ(PlayerCache::instance().Crowns, 0);
}

TEST(AddedResult, CountsTheCardsOfARarity) {
  // Cards are added up, not kinds: Boxer's 1 and Combo's 2 make 3, while the 5 Arrow cards are of
  // another rarity.
  const AddedResult added{.towers = {{VizaType::Boxer, 1}, {VizaType::Arrow, 5}, {VizaType::Combo, 2}}};
  EXPECT_EQ(added.GetRarityTowerCount(Rarity::Legend), 3);
}

TEST(PlayerDataBattleArena, FirstRewardsHaveTheStandardBoost) {
  // Without a ranked result the boost is 50 percent, whatever boost_value says. One third place
  // makes the stored 30 count, and 7 then gives 9.1, which becomes 9.
  EXPECT_EQ(PlayerData_BattleArena{.boost_value = 30}.CalcualteBoostReward(100), 150);
  const PlayerData_BattleArena ranked{.boost_value = 30, .rank_3_count = 1};
  EXPECT_EQ(ranked.CalcualteBoostReward(100), 130);
  EXPECT_EQ(ranked.CalcualteBoostReward(7), 9);
}

TEST(PlayerDataDungeon, TheFirstEntryOfADungeonCounts) {
  const PlayerData_Dungeon dungeon{.completedDungeonLevels = {{"D001", 2}, {"D001", 5}}};
  int level = 0;
  EXPECT_TRUE(dungeon.TryCompletedStage("D001", level));
  EXPECT_EQ(level, 2);
  // A dungeon without an entry also sets the level to -1, so the 2 read before doesn't linger.
  EXPECT_FALSE(dungeon.TryRewardedStage("D001", level));
  EXPECT_EQ(level, -1);
}

TEST(PlayerDataEarned, ResettingRemovesEachTrophyRewardOnce) {
  PlayerData_Earned earned{.trophyReward = {100, 200, 100}};
  // One 100 is removed per mention, so the second stays. The 300 isn't in the list and has no
  // effect.
  earned.ResetTrophies({100, 300});
  EXPECT_EQ(earned.trophyReward, (std::vector{200, 100}));
}

TEST(PlayerDataGuidance, StoresEachNameOnce) {
  PlayerData_Guidance guidance;
  // The result tells whether the name was new, so a caller can act on the first unsealing alone.
  EXPECT_TRUE(guidance.AddUnsealed(SealedContentsTypes::Clan));
  EXPECT_FALSE(guidance.AddUnsealed(SealedContentsTypes::Clan));
  guidance.UpdateDone(GuidanceTrigger::Attendance);
  guidance.UpdateDone(GuidanceTrigger::Attendance);
  EXPECT_FALSE(guidance.Available(GuidanceTrigger::Attendance));
  EXPECT_EQ(guidance.unsealed, (std::vector<std::string>{"Clan"}));
  EXPECT_EQ(guidance.done, (std::vector<std::string>{"Attendance"}));
}

TEST(LeaderboardPlayer, ReadsTheOwnPlayerFlagInAnyCase) {
  EXPECT_TRUE(LeaderboardPlayer{.is_player = "TRUE"}.me());
  EXPECT_FALSE(LeaderboardPlayer{.is_player = "1"}.me());
}

}  // namespace Viza
