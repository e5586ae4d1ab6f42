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
  // During kStartupTime, the new players download the dungeons' files.
  constexpr std::chrono::seconds kStartupTime{6}, kMeasuredTime{10};
  ServerWithGames server;
  std::vector<BotClient*> players;
  for (int i = 0; i < 2 * kDuels; ++i) {
    const World::Scope scope(server.AddGame());
    players.push_back(&BotClient::Create("player " + std::to_string(i)));
  }
  server.RunGamesUntil([&] { return std::ranges::all_of(players, &BotClient::HasBegunBattle); });
  server.RunGamesFor(kStartupTime);
  for (auto _ : state) {
    const double before = server.ServerCpuSeconds();
    server.RunGamesFor(kMeasuredTime);
    state.SetIterationTime((server.ServerCpuSeconds() - before) /
                           static_cast<double>(kDuels * kMeasuredTime.count()));
  }
  state.counters["duels at once"] = benchmark::Counter(1, benchmark::Counter::kIsRate);
  if (std::ranges::any_of(players, &BotClient::HasEnded)) state.SkipWithError("a duel has ended");
}
BENCHMARK(ServerCpuTimePerDuelSecond)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

/// Measures a request for the data of a player.
void ServerCpuTimePerRequest(benchmark::State& state) {
  constexpr int kSimultaneousRequests = 32;
  ServerWithGames server;
  const World::Scope scope(server.AddGame());
  BotClient::Create("player");
  // By the time the player is in a room, the server has created the account's initial records.
  server.RunGamesUntil([] { return RoomClient::Instance().IsInRoom(); });
  for (auto _ : state) {
    const double before = server.ServerCpuSeconds();
    int answered = 0;
    for (int i = 0; i < kSimultaneousRequests; ++i)
      AccountClient::Instance().Send(GetPlayerCombinedInfo{{true, true, true, true}},
                                     [&](const auto&) { ++answered; });
    ServerWithGames::WaitUntil([&] { return answered == kSimultaneousRequests; });
    state.SetIterationTime((server.ServerCpuSeconds() - before) / kSimultaneousRequests);
  }
  state.counters["calls/s"] =
      benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(ServerCpuTimePerRequest)->Iterations(200)->UseManualTime()->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Viza
