#include "fixtures/one_world.h"
#include "fixtures/simulated_game.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class WholeGameTest : public OneWorld {};

TEST_F(WholeGameTest, ADuelEndsWhenOneKingFalls) {
  SimulatedGame game;
  game.Play(1200);
  ASSERT_TRUE(game.IsOver());
}
static void ExpectThatBothFought(const Battle& battle) {
  double damage[2]{}, kills[2]{};
  for (std::size_t i = 0; i < 2; ++i)
    for (int slot = 0; slot < Constants::handVizaCount; ++slot) {
      damage[i] += static_cast<double>(battle.sides[i]->HandDamageDealt.At(slot));
      kills[i] += battle.sides[i]->HandKillCount.At(slot);
    }
  EXPECT_GT(damage[1], damage[0] / 2);
  EXPECT_GT(kills[1], kills[0] / 3);  // fewer, because the monsters appear beside the other board
}
TEST_F(WholeGameTest, CoopEndsWithTheFirstMonsterThatGetsThrough) {
  SimulatedGame game({.mode = GameMode::Coop});
  game.Play(1200);
  ASSERT_TRUE(game.IsOver());
  ExpectThatBothFought(*game.battle);
}
/// Each boss must appear, even if the first one is killed before the second one is due.
TEST_F(WholeGameTest, EachCoopBossAppears) {
  using enum VizaType;
  constexpr std::array kHand{Thermo, Wind, Fire, Steel, Electric};
  SimulatedGame game(
      {.mode = GameMode::Coop, .hand = kHand, .opponentHand = kHand, .classLevel = 7, .seed = 3});
  const auto isBoss = [](const Monster* monster) {
    return monster->monsterType == MonsterType::Boss && monster->IsActive();
  };
  int come = 0, seen = 0;
  while (seen < 4 && !game.IsOver()) {
    RunFrames(1);
    const int before = std::exchange(come, game.battle->GSM->GetSpawnedBossCount());
    if (come <= before) continue;
    ++seen;
    EXPECT_TRUE(std::ranges::any_of(
        game.battle->sides,
        [&](const Player* side) { return std::ranges::any_of(side->MonsterManager.Monsters(), isBoss); }))
        << "missing: boss " << come << " of round " << game.battle->GSM->gameStateInfo.waveRound;
  }
  EXPECT_EQ(seen, 4);
}
TEST_F(WholeGameTest, DungeonEndsAndBothPartnersFight) {
  SimulatedGame game({.mode = GameMode::Dungeon});
  game.Play(1200);
  ASSERT_TRUE(game.IsOver());
  ExpectThatBothFought(*game.battle);
}
TEST_F(WholeGameTest, ADungeonIsWonAfterItsLastWave) {
  const SimulatedGame game({.mode = GameMode::Dungeon});
  const int last = game.battle->Player.MonsterManager.monsterSpawner->GetFinalWave();
  ASSERT_GT(last, 0);
  for (const int survived : {last - 1, last}) {
    EXPECT_FALSE(game.IsOver());
    game.battle->GSM->gameStateInfo = {.gameState = GameState::SelectingBoss, .waveRound = survived};
    RunFrames(2);
  }
  EXPECT_TRUE(game.IsOver());
}

}  // namespace
}  // namespace Viza
