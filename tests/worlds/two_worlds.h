#pragma once
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/world.h"
#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "services/embedded_services.h"
#include "worlds/no_errors.h"

namespace Viza {

/// The worlds of two players in one process, with a server. `Turns` advances all three in virtual time.
///
/// Both players are signed in. An error that either world logs fails the test, unless the test removes it
/// from `errors`.
class TwoWorlds : public ::testing::Test {
 protected:
  struct Player {
    World world{{.dataFolder = {}, .virtualUtc = 1'696'300'000}};
    std::string userId;
  };

  explicit TwoWorlds(const ServicesSettings& settings = {.seed = 1, .isAnyRoomOpen = true, .log = NoErrors()})
      : services(settings) {
    Begin(a, "device A");
    Begin(b, "device B");
  }
  void TearDown() override { EXPECT_EQ(errors, std::vector<std::string>()); }

  /// Calls a function in this player's world.
  template <class F>
  static decltype(auto) In(Player& player, F&& act) {
    const World::Scope scope(player.world);
    return act();
  }
  static RoomClient& ClientOf(Player& player) {
    return In(player, []() -> RoomClient& { return RoomClient::Instance(); });
  }

  /// Runs the server and both players for this number of fixed steps.
  void Turns(int count = 1) {
    while (count-- > 0) {
      now += 20;
      services.Step(now, a.world.GetClock().UnixSeconds());
      a.world.RunFrame(0.02f);
      b.world.RunFrame(0.02f);
    }
  }

  void ConnectBoth() {
    for (Player* player : {&a, &b}) {
      In(*player, [] {
        RoomClient::Instance().fixedRegion = "kr";
        RoomClient::Instance().Connect();
      });
    }
    Turns(3);
  }
  /// Both players enter one room, with A as its master.
  void Meet(const std::string& room = "kr-1-GB-7") {
    ConnectBoth();
    In(a, [&] { RoomClient::Instance().CreateRoom(room); });
    Turns(2);
    In(b, [&] { RoomClient::Instance().JoinRoom(room); });
    Turns(2);
    ASSERT_TRUE(ClientOf(a).IsInRoom() && ClientOf(b).IsInRoom());
  }
  /// Reports that the player has loaded the battle. The battle begins when both players have loaded it.
  void SetReady(Player& player) {
    In(player, [] { RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties({{"ready", 1}}); });
    Turns(2);
  }
  void MeetInBattle(const std::string& room = "kr-1-GB-7") {
    Meet(room);
    for (Player* player : {&a, &b}) SetReady(*player);
  }

  std::vector<std::string> errors;
  std::int64_t now = 1'000;
  EmbeddedServices services;
  Player a, b;

 private:
  void Begin(Player& player, const std::string& device) {
    const World::Scope scope(player.world);
    SetLogSink([this](LogLevel level, std::string_view line) {
      if (level == LogLevel::Error) errors.emplace_back(line);
    });
    services.Connect(player.world);
    AccountClient& account = AccountClient::Instance();
    account.Send(LoginWithAndroidDeviceID{.AndroidDeviceId = device, .CreateAccount = true},
                 [&](const LoginResult& login) { player.userId = login.PlayFabId; });
    Turns();
    RoomClient& client = RoomClient::Instance();
    account.Send(GetPhotonAuthenticationToken{"rooms"}, [&](const PhotonAuthenticationToken& token) {
      client.identity = {player.userId, token.PhotonCustomAuthenticationToken};
    });
    Turns();
    client.followMasterScene = true;
  }
};

}  // namespace Viza
