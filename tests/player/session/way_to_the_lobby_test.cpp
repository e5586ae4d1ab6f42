#include "core/loading/home_loading_screen.h"
#include "core/scenes/base_scene.h"
#include "core/scenes/spotlight.h"
#include "engine/device/web.h"
#include "lobby/frame/main_scene.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "rules/global_common.h"
#include "services/embedded_services.h"
#include "worlds/no_errors.h"
#include "worlds/one_world.h"

namespace Viza {
namespace {

/// The game and its services, from the first frame on.
class WayToTheLobby : public OneWorld {
 protected:
  WayToTheLobby() {
    AnswerWebRequests(GlobalCommon::s3Endpoint, [](const WebRequest& request, const WebReplier& reply) {
      if (request.address.ends_with("/version_info")) return reply(200, "1.0.0\n1.0.0");
      reply(request.address.find("/revision/") == std::string::npos ? 404 : 200, "0");
    });
    services.Connect(world);
    world.GetStage().LoadScene("HomeScene");
  }
  void Seconds(int count) {
    for (int i = 0; i < count * 50; ++i) {
      services.Step(m_now += 20, world.GetClock().UnixSeconds());
      Frames();
    }
  }
  EmbeddedServices services{{.content = ASSETS_SOURCE "/content", .seed = 1, .log = NoErrors()}};

 private:
  std::int64_t m_now = 1'000;
};

TEST_F(WayToTheLobby, EndsWithARecordForANewPlayer) {
  Seconds(5);
  EXPECT_TRUE(dynamic_cast<MainScene*>(Spotlight::sceneCommand()));
  EXPECT_TRUE(isPlayerDataReady);
  EXPECT_TRUE(PlayerData::Registered());
  const Deck* deck = PlayerData::instance().CurrentDeck();
  ASSERT_TRUE(deck);
  EXPECT_EQ(deck->Dices.size(), 5u);
}

TEST_F(WayToTheLobby, IsOpenAgainAfterAReset) {
  Seconds(5);
  const Ref<BaseScene> before = Spotlight::sceneCommand();
  world.GetStage().LoadScene("HomeScene");
  Seconds(5);
  EXPECT_FALSE(before);
  EXPECT_TRUE(dynamic_cast<MainScene*>(Spotlight::sceneCommand()));
  EXPECT_FALSE(HomeLoadingScreen::instance()) << "the title has gone";
}

TEST_F(WayToTheLobby, LetsThePlayerChangeATower) {
  Seconds(5);
  PlayerCache::instance().UpdateSingleViza(VizaType::Blizzard, 1, 0);
  const auto& towers = PlayerData::instance().CurrentDeck()->Dices;
  const VizaType first = towers[0];
  CallOperation(*Spotlight::sceneCommand(), "OnChangeTower", "0");
  EXPECT_EQ(towers[0], VizaType::Blizzard);
  CallOperation(*Spotlight::sceneCommand(), "OnChangeTower", "0");
  EXPECT_EQ(towers[0], first) << "the only one that is free now";
}

}  // namespace
}  // namespace Viza
