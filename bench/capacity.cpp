// Measures how many players one machine can serve: the CPU time that the server needs for a duel and for a
// request.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "bots/bot_client.h"
#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "server_with_games.h"

namespace Viza {
namespace {

/// Measures the CPU time that the server needs for each second of a duel. There are many duels, so that the
/// server's other work hardly counts.
void ServerCpuTimePerDuelSecond(benchmark::State& state) {
  constexpr int kDuels = 40;
  // During kFirstStart, the new players download the dungeons' files.
  constexpr std::chrono::seconds kFirstStart{6}, kTime{10};
  ServerWithGames server;
  std::vector<BotClient*> players;
  for (int i = 0; i < 2 * kDuels; ++i) {
    const World::Scope scope(server.AddGame());
    players.push_back(&BotClient::Create("player " + std::to_string(i)));
  }
  server.RunGamesUntil([&] { return std::ranges::all_of(players, &BotClient::HasBegunBattle); });
  server.RunGamesFor(kFirstStart);
  for (auto _ : state) {
    const double before = server.ServerCpuSeconds();
    server.RunGamesFor(kTime);
    state.SetIterationTime((server.ServerCpuSeconds() - before) /
                           static_cast<double>(kDuels * kTime.count()));
  }
  state.counters["duels at once"] = benchmark::Counter(1, benchmark::Counter::kIsRate);
  if (std::ranges::any_of(players, &BotClient::HasEnded)) state.SkipWithError("a duel has ended");
}
BENCHMARK(ServerCpuTimePerDuelSecond)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

/// Measures a request for the data of a player.
void ServerCpuTimePerRequest(benchmark::State& state) {
  constexpr int kAtOnce = 32;
  ServerWithGames server;
  const World::Scope scope(server.AddGame());
  BotClient::Create("player");
  // By the time the player is in a room, the server has created the account's initial records.
  server.RunGamesUntil([] { return RoomClient::Instance().IsInRoom(); });
  for (auto _ : state) {
    const double before = server.ServerCpuSeconds();
    int answered = 0;
    for (int i = 0; i < kAtOnce; ++i)
      AccountClient::Instance().Send(GetPlayerCombinedInfo{{true, true, true, true}},
                                     [&](const auto&) { ++answered; });
    ServerWithGames::WaitUntil([&] { return answered == kAtOnce; });
    state.SetIterationTime((server.ServerCpuSeconds() - before) / kAtOnce);
  }
  state.counters["calls/s"] =
      benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(ServerCpuTimePerRequest)->Iterations(200)->UseManualTime()->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Viza
