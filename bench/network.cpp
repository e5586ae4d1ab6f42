// Measures the delays between games and a server that are connected through sockets.
#include <benchmark/benchmark.h>

#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "server_with_games.h"

namespace Viza {
namespace {

template <class Call>
typename Call::Result CallAndAwait(const Call& call) {
  std::optional<typename Call::Result> result;
  AccountClient::Instance().Send(call, [&](typename Call::Result answer) { result = std::move(answer); });
  ServerWithGames::WaitUntil([&] { return result.has_value(); });
  return *result;
}
LoginResult SignIn(const std::string& player) {
  return CallAndAwait(LoginWithCustomID{.CustomId = player, .CreateAccount = true});
}

/// Reads a whole account. The argument is the number of simultaneous requests.
void AccountReadsOverTheNetwork(benchmark::State& state) {
  ServerWithGames server;
  const World::Scope scope(server.AddGame());
  SignIn("player");
  for (auto _ : state) {
    std::int64_t answered = 0;
    for (int i = 0; i < state.range(0); ++i)
      AccountClient::Instance().Send(GetPlayerCombinedInfo{{true, true, true, true}},
                                     [&](const auto&) { ++answered; });
    ServerWithGames::WaitUntil([&] { return answered == state.range(0); });
  }
  state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(AccountReadsOverTheNetwork)->Arg(1)->Arg(8)->Arg(64)->UseRealTime();

RoomClient& EnterRoom(const std::string& player) {
  RoomClient& client = RoomClient::Instance();
  const std::string id = SignIn(player).PlayFabId;
  client.identity = {id, CallAndAwait(GetPhotonAuthenticationToken{"rooms"}).PhotonCustomAuthenticationToken};
  client.fixedRegion = "kr";
  client.Connect();
  ServerWithGames::WaitUntil([&] { return client.IsReady(); });
  client.JoinOrCreateRoom("kr-1-GB-7");
  ServerWithGames::WaitUntil([&] { return client.IsInRoom(); });
  return client;
}

/// Measures the time from setting a player's property in one game until another game has received it. Sets it
/// at most once every 20 ms, because the server limits the messages of a game.
void RoomPropertyOverTheNetwork(benchmark::State& state) {
  using Time = std::chrono::steady_clock;
  ServerWithGames server(true);
  World &writer = server.AddGame(), &reader = server.AddGame();
  const auto enter = [](World& world, const std::string& player) -> const Room& {
    const World::Scope scope(world);
    return *EnterRoom(player).CurrentRoom();
  };
  const Room &here = enter(writer, "writer"), &there = enter(reader, "reader");
  int hp = 0;
  for (auto _ : state) {
    const auto start = Time::now();
    {
      const World::Scope scope(writer);
      here.FindMember(1)->SetProperties({{"hp", ++hp}});
      writer.RunFrame(0.02f);
    }
    const World::Scope scope(reader);
    ServerWithGames::WaitUntil(
        [&] { return there.FindMember(1)->Properties().Get<int>(RoomPropertyKey("hp")) == hp; });
    state.SetIterationTime(std::chrono::duration<double>(Time::now() - start).count());
    std::this_thread::sleep_until(start + std::chrono::milliseconds(20));
  }
}
BENCHMARK(RoomPropertyOverTheNetwork)->Iterations(200)->UseManualTime();

}  // namespace
}  // namespace Viza
