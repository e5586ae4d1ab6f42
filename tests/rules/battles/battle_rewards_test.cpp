#include <gtest/gtest.h>

#include <limits>

#include "rules/battles/battle_rule.h"
#include "rules/battles/coop_rule.h"
#include "rules/battles/game_result_information.h"
#include "rules/dungeons/dungeon_rule.h"
#include "rules/ranks/exp_rule.h"
#include "rules/title_data_constants.h"

namespace Viza {

TEST(BattleRule, AwardsMoreTrophiesAgainstStrongerPlayers) {
  const struct {
    int winner, loser, won, baseLost, lost;
  } kCases[] = {
      {1000, 1000, 30, 20, 0},  // a tier begins at 1000, and players don't drop out of it
      {1000, 1500, 47, 32, 32}, {1500, 1000, 14, 9, 0}, {200, 100, 27, 4, 4},
      {310, 310, 30, 13, 10},   {9000, 9, 14, 1, 1},    {0, 0, 30, 0, 0},
  };
  const ConstantsGeneral general{.wst = true};
  for (const auto& [winner, loser, won, baseLost, lost] : kCases) {
    SCOPED_TRACE(std::to_string(winner) + " against " + std::to_string(loser));
    EXPECT_EQ(BattleRule::wonTrophy(winner, loser, 1, general), won);
    EXPECT_EQ(BattleRule::GetBaseLostTrophy(winner, loser), baseLost);
    EXPECT_EQ(BattleRule::lostTrophy(winner, loser), lost);
  }
}

TEST(BattleRule, RewardsStreaks) {
  const ConstantsGeneral on{.wst = true}, off{.wst = false};
  EXPECT_EQ(BattleRule::GetStreakTrophy(500, 15, on), 90);
  EXPECT_EQ(BattleRule::GetStreakTrophy(500, 15, off), 0);
  EXPECT_EQ(BattleRule::GetStreakTrophy(500, 1, on), 0);
  EXPECT_EQ(BattleRule::GetStreakTrophy(999, 2, on), 10);
  EXPECT_EQ(BattleRule::GetStreakTrophy(1000, 2, on), 8);
  EXPECT_EQ(BattleRule::GetStreakTrophy(7999, 3, on), 4);
  EXPECT_EQ(BattleRule::GetStreakTrophy(20000, 3, on), 2);
  const std::pair<int, int> kCoins[] = {{-3, 0}, {0, 0}, {1, 100}, {2, 200}, {6, 600}, {20, 600}};
  for (const auto& [streak, coins] : kCoins) EXPECT_EQ(BattleRule::wonCoin(streak), coins) << streak;
}

TEST(BattleRule, GivesTheLoserACrownForEachHit) {
  EXPECT_EQ(BattleRule::earnedCrown(true, 1), 3);
  EXPECT_EQ(BattleRule::earnedCrown(false, 1), 2);
  EXPECT_EQ(BattleRule::earnedCrown(true, 5, 4, 1), 4);
  EXPECT_EQ(BattleRule::earnedCrown(false, 5, 4, 1), 4);
}

TEST(CoopRule, GivesMoreTicketsForLaterWaves) {
  const std::pair<int, int> kTickets[] = {{-1, 1},  {0, 1},     {5, 10},     {10, 19},    {39, 68},
                                          {40, 74}, {100, 295}, {300, 1156}, {400, 1281}, {500, 1330}};
  for (const auto& [wave, tickets] : kTickets) EXPECT_EQ(CoopRule::wonTicket(wave), tickets) << wave;
  const std::pair<int, int> kCrowns[] = {{9, 0}, {10, 1}, {29, 2}, {35, 3}, {70, 3}};
  for (const auto& [wave, crowns] : kCrowns) EXPECT_EQ(CoopRule::earnedCrown(wave), crowns) << wave;
}

TEST(DungeonRule, GivesTicketsUpToTheFinalWave) {
  const std::pair<int, int> kTickets[] = {{0, 0}, {5, 5}, {10, 15}, {20, 50}, {50, 195}};
  for (const auto& [wave, tickets] : kTickets)
    EXPECT_EQ(DungeonRule::wonTicket(wave, 999, true), tickets) << wave;
  EXPECT_EQ(DungeonRule::wonTicket(50, 10, false), 15);
}

TEST(DungeonRule, CompletesADungeonIfAPlayerSurvives) {
  EXPECT_TRUE(DungeonRule::isCompleted(0, 1, false));
  EXPECT_EQ(DungeonRule::earnedCrown(0, 1, false), 3);
  EXPECT_FALSE(DungeonRule::isCompleted(0, 0, false));
  EXPECT_EQ(DungeonRule::earnedCrown(0, -1, false), 0);
  EXPECT_FALSE(DungeonRule::isCompleted(3, 3, true));
  EXPECT_EQ(DungeonRule::earnedCrown(3, 3, true), 0);
}

TEST(GameResultInformation, CountsBossesByKind) {
  GameResultInformation game;
  EXPECT_FALSE(game.KilledAnyBoss());
  game.SetBossKillCountMine(BossType::Hunter, 2);
  EXPECT_TRUE(game.KilledAnyBoss());
  EXPECT_EQ(game.GetBossKillCount(BossType::Hunter), 2);
  EXPECT_EQ(game.GetBossKillCount(BossType::Snake), 0);
}

TEST(ExpRule, TurnsExperienceIntoALevel) {
  const std::pair<int, int> kLevels[] = {
      {-5, 1}, {0, 1}, {4, 1}, {5, 2}, {79999, 49}, {80000, 50}, {std::numeric_limits<int>::max(), 1}};
  for (const auto& [exp, level] : kLevels) EXPECT_EQ(ExpRule::GetLevel(exp), level) << exp;
  EXPECT_EQ(ExpRule::GetNextLevelRate(15), 0.5f);
  EXPECT_EQ(ExpRule::GetNextLevelRate(80000), 1.0f);
  for (const int level : {49, 50}) {
    EXPECT_EQ(ExpRule::GetBaseExp(level), 70000);
    EXPECT_EQ(ExpRule::GetNextExp(level), 80000);
  }
  EXPECT_EQ(ExpRule::GetBaseExp(0), 0);
}

}  // namespace Viza
