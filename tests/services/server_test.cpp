#include "services/server.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "online/rooms/room_name_records.h"
#include "player/backend/room_service_request.h"
#include "player/session/remote_services.h"
#include "worlds/no_errors.h"

namespace Viza {
namespace {

/// Two games that reach their services over real sockets. It waits for what must happen, never for a time.
class ServerTest : public ::testing::Test {
 protected:
  ServerTest() {
    for (World* world : {&a, &b}) {
      const World::Scope scope(*world);
      ConnectToServices("http://127.0.0.1:" + std::to_string(server.Port()));
    }
  }
  ~ServerTest() override {
    end = true;
    running.join();
  }

  /// Real frames of both until something holds, for ten seconds at most.
  template <class F>
  bool Reach(F holds) {
    for (int frame = 0; frame < 2'000 && !holds(); ++frame) {
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      a.RunFrame(0.005f);
      b.RunFrame(0.005f);
    }
    return holds();
  }
  template <class Call>
  typename Call::Result Ask(const Call& call) {
    std::optional<typename Call::Result> result;
    AccountClient::Instance().Send(call, [&](typename Call::Result answer) { result = std::move(answer); });
    EXPECT_TRUE(Reach([&] { return result.has_value(); }));
    return result.value_or(typename Call::Result());
  }
  /// Signs the current world's player in and connects to the rooms.
  void Begin(const std::string& device) {
    const LoginResult login = Ask(LoginWithCustomID{.CustomId = device, .CreateAccount = true});
    RoomClient& client = RoomClient::Instance();
    client.identity = {login.PlayFabId,
                       Ask(GetPhotonAuthenticationToken{"rooms"}).PhotonCustomAuthenticationToken};
    client.fixedRegion = "kr";
    ASSERT_TRUE(client.Connect());
    ASSERT_TRUE(Reach([&] { return client.IsReady(); }));
  }
  RoomNameInfo::Data FindMatch() {
    const WebCall call = SendWebRequest(RoomServiceRequest(
        "/getroomnameglobal",
        WriteJson(RoomNameInfoGlobal::GlobalRequestParam{.uid = RoomClient::Instance().identity->userId,
                                                         .mode = "Battle",
                                                         .regions = {"kr"},
                                                         .appVersion = "1.0.0"})));
    EXPECT_TRUE(Reach([&] { return !call.StillGoing(); }));
    return ReadJson<RoomNameInfo>(call.Reply().bytes).value_or(RoomNameInfo()).data;
  }

  std::atomic<bool> end = false;
  Server server{{.services = {.log = NoErrors()}, .port = 0}};
  std::thread running{[this] { server.Run(end); }};
  World a{{.virtualUtc = 0}}, b{{.virtualUtc = 0}};
};

TEST_F(ServerTest, TwoGamesMeet) {
  std::string room;
  std::vector<RoomClient*> clients;
  for (World* world : {&a, &b}) {
    const World::Scope scope(*world);
    Begin(world == &a ? "device A" : "device B");
    const RoomNameInfo::Data match = FindMatch();
    ASSERT_EQ(match.master, world == &a);
    RoomClient& client = *clients.emplace_back(&RoomClient::Instance());
    match.master ? client.CreateRoom(room = match.roomName) : client.JoinRoom(match.roomName);
    ASSERT_TRUE(Reach([&] { return client.IsInRoom(); }));
  }
  const auto guestSeenBy = [&](int client) { return clients[client]->CurrentRoom()->FindMember(2); };
  ASSERT_TRUE(Reach([&] { return guestSeenBy(0) != nullptr; }));
  guestSeenBy(0)->SetProperties({{"hp", 3}});
  EXPECT_TRUE(Reach([&] { return guestSeenBy(1)->Properties().Get<int>(RoomKey("hp")) == 3; }));
  EXPECT_EQ(clients[1]->CurrentRoom()->Name(), room);
}

TEST_F(ServerTest, SaysWhenThePortIsTaken) {
  EXPECT_THROW(Server({.port = server.Port()}), std::runtime_error);
}

TEST_F(ServerTest, AnAddressMustNameHostAndPort) {
  const World::Scope scope(a);
  for (const char* address : {"", "localhost", "localhost:8420", "http://localhost", "http://:8420",
                              "http://a:x", "http://a:99999"})
    EXPECT_THROW(ConnectToServices(address), std::invalid_argument) << address;
}

}  // namespace
}  // namespace Viza
