#include "records/results/read_game_result.h"

#include <gtest/gtest.h>

#include <limits>

#include "rules/battles/battle_record.h"
#include "rules/battles/battle_rule.h"
#include "rules/battles/coop_rule.h"
#include "rules/battles/string_cache.h"

namespace Viza {

TEST(ReadGameResult, LimitsImpossibleNumbers) {
  constexpr int kMinInt = std::numeric_limits<int>::min(), kMaxInt = std::numeric_limits<int>::max();
  const RoomTable result{{"winner", "A"},          {"loser", "B"},
                         {"wave", kMaxInt},        {"winnerHP", kMaxInt},
                         {"loserHP", kMinInt},     {"winnerTrophy", kMinInt},
                         {"loserTrophy", kMaxInt}, {"loserMonsterKill", kMinInt}};
  const GameResultInformation game = ReadGameResult(result, "kr-1-GC-7", "B", 0);
  EXPECT_LT(CoopRule::wonTicket(game.wave), 100'000)
      << "the tickets are added up wave by wave, so the number of waves needs a limit";
  EXPECT_EQ(BattleRule::earnedCrown(false, game.winnerHP), 0);
  EXPECT_EQ(game.loserHP, 0);
  EXPECT_EQ(game.killMonstersCount, 0);
  EXPECT_EQ(BattleRule::GetBaseWonTrophy(game.winnerTrophy, game.loserTrophy), 47);
}

/// Returns a side with the user id `first`. Its recorded numbers are all different: `first` and the numbers
/// after it.
static RecordedSide MakeSide(int first) {
  RecordedSide side{.user = std::to_string(first)};
  for (const PropertyKey<int>* key :
       {&StringCache::Trophy, &StringCache::handSlotToKillCountKeyName[4], &StringCache::BossKillPropertyKey,
        &StringCache::ActiveSkillUsagePropertyKey, &StringCache::MergeCountPropertyKey,
        &StringCache::Dot7SummonedCountPropertyKey, &StringCache::NormalTowerSummonedCountPropertyKey,
        &StringCache::SpecificBossKillPropertyKey[static_cast<std::size_t>(BossType::Souler)]})
    side.roomProperties.Set(*key, first++);
  side.roomProperties.Set(StringCache::ClanIdKey, "clan of " + side.user);
  return side;
}

TEST(ReadGameResult, ReadsTheRecordedValuesOfBothPlayers) {
  struct Bonus {
    const PropertyKey<int>& key;
    bool GameResultInformation::* read;
    bool isShared;
  };
  const Bonus bonuses[] = {
      {StringCache::IsOnUsingBoostPropertyKey, &GameResultInformation::isBattleBoosted, false},
      {StringCache::GetAdBuffPropertyKey(AdBuffTypes::BattleTrophyBonus),
       &GameResultInformation::activatedBattleTrophyBonus, false},
      {StringCache::GetAdBuffPropertyKey(AdBuffTypes::BattleCoinBonus),
       &GameResultInformation::activatedBattleCoinBonus, false},
      {StringCache::GetAdBuffPropertyKey(AdBuffTypes::DungeonQuorinTicketBonus),
       &GameResultInformation::activatedDungeonQuorinTicketBonus, true}};
  BattleRecord record{.isSurrender = true, .isDraw = true, .wave = 7};
  record.winner = MakeSide(10);
  record.winner.roomProperties.Set(StringCache::HP, 2);
  record.winner.roomProperties.Set(StringCache::WinStreak, 4);
  record.loser = MakeSide(20);
  record.loser.roomProperties.Set(StringCache::HP, 1);
  for (const Bonus& bonus : bonuses) record.loser.roomProperties.Set(bonus.key, 1);
  const RoomTable result = MakeResult(record);

  for (const int first : {10, 20}) {
    SCOPED_TRACE(first);
    const GameResultInformation game = ReadGameResult(result, "kr-1-GC-7", std::to_string(first), 0);
    EXPECT_EQ((std::tuple(game.isWin, game.isDraw, game.isSurrender, game.wave, game.winningStreak)),
              (std::tuple(first == 10, true, true, 7, 5)));
    EXPECT_EQ((std::tuple(game.winnerId, game.loserId, game.winnerClanId, game.loserClanId)),
              (std::tuple("10", "20", "clan of 10", "clan of 20")));
    EXPECT_EQ((std::array{game.winnerHP, game.loserHP, game.winnerTrophy, game.loserTrophy}),
              (std::array{2, 1, 10, 20}));
    EXPECT_EQ((std::array{game.killMonstersCount, game.killBossesCount, game.activeSkillUsedCount,
                          game.mergeCount, game.dot7SummonedCount, game.normalTowerSummonedCount,
                          game.GetBossKillCount(BossType::Souler)}),
              (std::array{first + 1, first + 2, first + 3, first + 4, first + 5, first + 6, first + 7}));
    for (const Bonus& bonus : bonuses)
      EXPECT_EQ(game.*bonus.read, bonus.isShared || first == 20) << std::string(bonus.key);
  }
}

}  // namespace Viza
