#include "worlds/played_game.h"

namespace Viza {
namespace {

class Minimised : public PlayedGame {};

TEST_F(Minimised, TheGameRunsOnUntilTheBattleBegins) {
  EXPECT_FALSE(GameScene::IsAwaited());
  Search(GameMode::Battle);
  const auto hasBegun = [] { return GameScene::Instance() && GetBattle().GSM->gameStateInfo.loaded; };
  for (int frame = 0; frame < 6'000 && !hasBegun(); ++frame) {
    ASSERT_TRUE(GameScene::IsAwaited()) << "frame " << frame << ", in " << world->GetStage().SceneName();
    Turn();
  }
  EXPECT_TRUE(hasBegun());
  EXPECT_FALSE(GameScene::IsAwaited());
}

}  // namespace
}  // namespace Viza
