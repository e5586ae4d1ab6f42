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

}  // namespace
}  // namespace Viza
