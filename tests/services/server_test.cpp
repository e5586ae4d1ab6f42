#include "services/server.h"

#include <httplib.h>

#include <chrono>
#include <thread>

#include "online/accounts/account_calls.h"
#include "online/rooms/network_link.h"
#include "online/rooms/room_client.h"
#include "worlds/one_world.h"

namespace Viza {
namespace {

/// The one test over real sockets. It waits for what must happen, never for a time.
class ServerTest : public OneWorld {
 protected:
  ~ServerTest() override {
    end = true;
    running.join();
  }
  template <class Call>
  typename Call::Result Ask(const Call& call, const std::string& ticket = {}) {
    httplib::Client http("127.0.0.1", server.Port());
    const auto reply = http.Post("/account/" + std::string(Call::kName), {{"X-Authorization", ticket}},
                                 WriteJson(call), "application/json");
    EXPECT_TRUE(reply && reply->status == 200);
    return FromJson<typename Call::Result>(ReadJson<AccountReply>(reply->body)->data).value();
  }
  /// Real frames until something holds, for ten seconds at most.
  template <class F>
  bool Reach(F holds) {
    for (int frame = 0; frame < 2'000 && !holds(); ++frame) {
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      world.RunFrame(0.005f);
    }
    return holds();
  }

  std::atomic<bool> end = false;
  Server server{{.port = 0}};
  std::thread running{[this] { server.Run(end); }};
};

TEST_F(ServerTest, AnswersByHttpAndKeepsRooms) {
  const LoginResult login = Ask(LoginWithCustomID{.CustomId = "a", .CreateAccount = true});
  RoomClient& client = RoomClient::Instance();
  client.SetLinks([this] { return OpenNetworkLink("127.0.0.1", server.Port()); });
  client.fixedRegion = "kr";
  client.identity = {
      login.PlayFabId,
      Ask(GetPhotonAuthenticationToken{"rooms"}, login.SessionTicket).PhotonCustomAuthenticationToken};
  ASSERT_TRUE(client.Connect());
  ASSERT_TRUE(Reach([&] { return client.IsReady(); }));
  client.CreateRoom("kr-1-GB-1");
  ASSERT_TRUE(Reach([&] { return client.IsMaster(); }));
  EXPECT_THROW(Server({.port = server.Port()}), std::runtime_error) << "the port is taken";
}

}  // namespace
}  // namespace Viza
