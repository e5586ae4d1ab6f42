#include "records/results/read_game_result.h"

#include <gtest/gtest.h>

#include <limits>

#include "online/rooms/room_value.h"
#include "rules/battles/battle_rule.h"
#include "rules/battles/coop_rule.h"

namespace Viza {

TEST(ReadGameResult, TakesNoNumberThatNoGameCanBring) {
  constexpr int kLowest = std::numeric_limits<int>::min(), kHighest = std::numeric_limits<int>::max();
  const RoomTable result{{"winner", "A"},           {"loser", "B"},
                         {"wave", kHighest},        {"winnerHP", kHighest},
                         {"loserHP", kLowest},      {"winnerTrophy", kLowest},
                         {"loserTrophy", kHighest}, {"loserMonsterKill", kLowest}};
  const GameResultInformation game = ReadGameResult(result, "kr-1-GC-7", "B", 0);
  EXPECT_LT(CoopRule::wonTicket(game.wave), 100'000) << "it counts wave by wave, and must come to an end";
  EXPECT_EQ(BattleRule::earnedCrown(false, game.winnerHP), 0);
  EXPECT_EQ(game.loserHP, 0);
  EXPECT_EQ(game.killMonstersCount, 0);
  EXPECT_EQ(BattleRule::GetBaseWonTrophy(game.winnerTrophy, game.loserTrophy), 47);
}

}  // namespace Viza
