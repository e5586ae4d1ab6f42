#include "worlds/whole_game.h"
#include "worlds/one_world.h"

namespace Viza {
namespace {

class WholeGameTest : public OneWorld {};

TEST_F(WholeGameTest, ADuelEndsWhenOneKingFalls) {
  WholeGame game;
  game.Play(1200);
  ASSERT_TRUE(game.IsOver());
}
TEST_F(WholeGameTest, CoopEndsWithTheFirstMonsterThatGetsThrough) {
  WholeGame game({.mode = GameMode::Coop});
  game.Play(1200);
  ASSERT_TRUE(game.IsOver());
}
TEST_F(WholeGameTest, ADungeon) {
  WholeGame game({.mode = GameMode::Dungeon});
  game.Play(1200);
  ASSERT_TRUE(game.IsOver());
}
TEST_F(WholeGameTest, ADungeonIsWonAfterItsLastWave) {
  const WholeGame game({.mode = GameMode::Dungeon});
  const int last = game.battle->Player.MonsterManager.MonsterSpawner->GetFinalWave();
  ASSERT_GT(last, 0);
  for (const int survived : {last - 1, last}) {
    EXPECT_FALSE(game.IsOver());
    game.battle->GSM->gameStateInfo = {.gameState = GameState::SelectingBoss, .waveRound = survived};
    Frames(2);
  }
  EXPECT_TRUE(game.IsOver());
}

}  // namespace
}  // namespace Viza
