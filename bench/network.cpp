#include <benchmark/benchmark.h>

#include <thread>

#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "player/session/remote_services.h"
#include "services/server.h"

namespace Viza {
namespace {

/// A game that reaches the services' program as it does from a process of its own: through sockets.
struct RemoteGame {
  explicit RemoteGame(int port) {
    const World::Scope scope(world);
    ConnectToServices("http://127.0.0.1:" + std::to_string(port));
    const LoginResult login =
        Ask(LoginWithCustomID{.CustomId = std::to_string(++s_players), .CreateAccount = true});
    client.identity = {login.PlayFabId,
                       Ask(GetPhotonAuthenticationToken{"rooms"}).PhotonCustomAuthenticationToken};
    client.fixedRegion = "kr";
    client.Connect();
    Until([&] { return client.IsReady(); });
    client.JoinOrCreateRoom("kr-1-GB-7");
    Until([&] { return client.IsInRoom(); });
  }
  template <class F>
  void Until(F holds) {
    while (!holds()) world.RunFrame(0.001f);
  }
  template <class Call>
  typename Call::Result Ask(const Call& call) {
    std::optional<typename Call::Result> result;
    AccountClient::Instance().Send(call, [&](typename Call::Result answer) { result = std::move(answer); });
    Until([&] { return result.has_value(); });
    return *result;
  }

  static inline int s_players = 0;
  World world{{.virtualUtc = 0}};
  RoomClient& client = [this]() -> RoomClient& {
    const World::Scope scope(world);
    return RoomClient::Instance();
  }();
};

/// Reads of a whole account, so many at a time.
void AccountReadsOverTheNetwork(benchmark::State& state) {
  std::atomic<bool> end = false;
  Server server({.services = {.isAnyRoomOpen = true}, .port = 0});
  std::thread running([&] { server.Run(end); });
  {
    RemoteGame game(server.Port());
    const World::Scope scope(game.world);
    for (auto _ : state) {
      std::int64_t answered = 0;
      for (int i = 0; i < state.range(0); ++i)
        AccountClient::Instance().Send(GetPlayerCombinedInfo{{true, true, true, true}},
                                       [&](const auto&) { ++answered; });
      game.Until([&] { return answered == state.range(0); });
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
  }
  end = true;
  running.join();
}
BENCHMARK(AccountReadsOverTheNetwork)->Arg(1)->Arg(8)->Arg(64)->UseRealTime();

/// Written by one game until another has it, with the services between them.
void RoomPropertyOverTheNetwork(benchmark::State& state) {
  std::atomic<bool> end = false;
  Server server({.services = {.isAnyRoomOpen = true}, .port = 0});
  std::thread running([&] { server.Run(end); });
  {
    RemoteGame writer(server.Port()), reader(server.Port());
    writer.Until([&] { return writer.client.CurrentRoom()->FindMember(2) != nullptr; });
    RoomMember& written = *writer.client.CurrentRoom()->FindMember(2);
    const RoomMember& seen = *reader.client.CurrentRoom()->FindMember(2);
    int hp = 0;
    for (auto _ : state) {
      written.SetProperties({{"hp", ++hp}});
      writer.world.RunFrame(0.001f);
      reader.Until([&] { return seen.Properties().Get<int>(RoomKey("hp")) == hp; });
    }
  }
  end = true;
  running.join();
}
BENCHMARK(RoomPropertyOverTheNetwork)->UseRealTime();

}  // namespace
}  // namespace Viza
