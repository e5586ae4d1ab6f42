#pragma once
#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <optional>

#include "bots/session_without_screen.h"
#include "engine/clock.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "online/rooms/room_client.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "records/player_keys.h"
#include "services/embedded_services.h"
#include "worlds/edited_content.h"
#include "worlds/mirror_ticket.h"
#include "worlds/no_errors.h"
#include "worlds/temporary_folder.h"

namespace Viza {

/// The programs of two players with real sessions and a real server, on one virtual clock. Neither has
/// graphics.
class TwoSessions : public ::testing::Test {
 protected:
  struct Player {
    std::string device;
    TemporaryFolder folder;
    std::unique_ptr<World> world;
    OnlineManager* session = nullptr;  // owned by the world
  };

  template <class F>
  static decltype(auto) In(const Player& player, F&& act) {
    const World::Scope scope(*player.world);
    return act();
  }

  TwoSessions() {
    Open(a, "device A");
    Open(b, "device B");
  }

  /// Starts the player's program, or restarts it after Kill().
  void Open(Player& player, const std::string& device) {
    const bool isSomebodyElse = player.device != device;
    player.device = device;
    player.world = std::make_unique<World>(
        WorldSettings{.dataFolder = player.folder.path, .virtualUtc = 1'700'000'000 + now / 1'000});
    const World::Scope scope(*player.world);
    SetLogSink(NoErrors());
    services.Connect(*player.world);
    player.session = &OpenSessionWithoutScreen(device);
    if (isSomebodyElse) PlayFabAuthService::ClearAuthType();  // so that InitAuth creates an account
    player.session->InitAuth(false);
    EXPECT_LT(SecondsUntil([&] { return In(player, [&] { return player.session->isFullyReady(); }); }), 3);
    if (PlayerData::instance().player.nickname.empty()) TakeName();
  }
  /// Names the player. Also saves the name on the server, because the game may read the account again.
  static void TakeName() {
    PlayerData::instance().player.nickname = "Player";
    JsonObject record;
    record.Add("key", std::string(PlayerDataKey::player));
    record.Add("value", WriteJson(PlayerData::instance().player));
    PlayFabCommunicator::ExecuteCloudScript({"testWrite"}, std::move(record), {}, {});
  }
  static void Kill(Player& player) { player.world.reset(); }

  void PayForMirror() {
    int paid = 0;
    for (const Player* player : {&a, &b}) In(*player, [&] { HaveMirrorTicket([&] { ++paid; }); });
    SecondsUntil([&] { return paid == 2; });
  }

  void Turn() {
    now += 20;
    services.Step(now, 1'700'000'000 + now / 1'000);
    for (const Player* player : {&a, &b})
      if (player->world) player->world->RunFrame(0.02f);
  }
  /// Runs until the condition holds, but at most two minutes. Returns the seconds that this took.
  double SecondsUntil(const std::function<bool()>& holds) {
    const std::int64_t start = now;
    while (!holds() && now < start + 120'000) Turn();
    EXPECT_TRUE(holds());
    return static_cast<double>(now - start) / 1'000;
  }
  void Wait(double seconds) {
    for (int i = 0; i < seconds * 50; ++i) Turn();
  }
  static std::string SceneOf(const Player& player) { return player.world->GetStage().SceneName(); }
  /// Runs until both players are in this scene and, outside the lobby, their battle has begun. Returns the
  /// seconds that this took.
  double SecondsUntilBothAreIn(const std::string& scene) {
    const auto isThere = [&](const Player& player) {
      const Room* room = In(player, [] { return RoomClient::Instance().CurrentRoom(); });
      return SceneOf(player) == scene && (scene == "MainScene" || (room && room->HasBegun()));
    };
    return SecondsUntil([&] { return isThere(a) && isThere(b); });
  }
  void BackToTheLobby() {
    for (const Player* player : {&a, &b})
      In(*player, [&] {
        player->session->Leave(player->session, {}, false);
        World::Current().GetStage().LoadScene("MainScene");
      });
    SecondsUntilBothAreIn("MainScene");
  }

  std::int64_t now = 1'000;
  EmbeddedServices services{
      {.content = ContentOfThen(), .built = ASSETS_BUILT, .seed = 1, .log = NoErrors()}};
  Player a, b;
};

}  // namespace Viza
