#include "fixtures/client_with_bots.h"

namespace Viza {
namespace {

class MinimisedWindow : public ClientWithBots {};

TEST_F(MinimisedWindow, GameKeepsRunningUntilTheBattleBegins) {
  EXPECT_FALSE(GameScene::IsWaitingForBattle());
  SearchMatch(GameMode::Battle);
  const auto hasBegun = [] { return GameScene::Instance() && GetBattle().GSM->gameStateInfo.loaded; };
  for (int frame = 0; frame < 6'000 && !hasBegun(); ++frame) {
    ASSERT_TRUE(GameScene::IsWaitingForBattle())
        << "frame " << frame << ", in " << world->GetStage().SceneName();
    RunFrame();
  }
  EXPECT_TRUE(hasBegun());
  EXPECT_FALSE(GameScene::IsWaitingForBattle());
}

}  // namespace
}  // namespace Viza
