#include "core/loading/home_loading_screen.h"
#include "lobby/frame/main_scene.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "worlds/in_the_lobby.h"

namespace Viza {
namespace {

using WayToTheLobby = WholeGameStart;

TEST_F(WayToTheLobby, EndsWithARecordForANewPlayer) {
  Wait(5);
  EXPECT_TRUE(dynamic_cast<MainScene*>(Spotlight::sceneCommand()));
  EXPECT_TRUE(isPlayerDataReady);
  EXPECT_TRUE(PlayerData::Registered());
  const Deck* deck = PlayerData::instance().CurrentDeck();
  ASSERT_TRUE(deck);
  EXPECT_EQ(deck->Dices.size(), 5u);
}

TEST_F(WayToTheLobby, IsOpenAgainAfterAReset) {
  Wait(5);
  const Ref<BaseScene> before = Spotlight::sceneCommand();
  world.GetStage().LoadScene("HomeScene");
  Wait(5);
  EXPECT_FALSE(before);
  EXPECT_TRUE(dynamic_cast<MainScene*>(Spotlight::sceneCommand()));
  EXPECT_FALSE(HomeLoadingScreen::instance()) << "the title has gone";
}

}  // namespace
}  // namespace Viza
