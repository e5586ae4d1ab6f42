// Measures two waiting times. The first is from the start of the game until the player can search for a
// match. The second is from the searches of two players until both are in the battle. The counter "game
// seconds" is the time that passes in the game.
#include <benchmark/benchmark.h>

#include <memory>

#include "bots/headless_session.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "fixtures/temporary_folder.h"
#include "player/player_data.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "services/embedded_services.h"

namespace Viza {
namespace {

const LogSink kSilentLogSink = [](LogLevel, std::string_view) {};

struct TwoSimulatedPlayers {
  struct Player {
    TemporaryFolder folder;
    std::unique_ptr<World> world;
    OnlineManager* session = nullptr;
  };

  void SignIn(Player& player, const std::string& device) {
    player.world = std::make_unique<World>(
        WorldSettings{.dataFolder = player.folder.path, .virtualUtc = 1'700'000'000 + now / 1'000});
    const World::Scope scope(*player.world);
    SetLogSink(kSilentLogSink);
    services.Connect(*player.world);
    player.session = &OpenHeadlessSession(device);
    player.session->InitAuth(false);
    RunUntil([&] {
      const World::Scope inPlayer(*player.world);
      return player.session->isFullyReady();
    });
    if (PlayerData::instance().player.nickname.empty()) PlayerData::instance().player.nickname = device;
  }
  /// Runs the server and the players until the condition holds, but at most two minutes of game time. Returns
  /// how many seconds passed in the game.
  template <class F>
  double RunUntil(F holds) {
    const std::int64_t start = now;
    while (!holds() && now < start + 120'000) {
      now += 20;
      services.Step(now, 1'700'000'000 + now / 1'000);
      for (const Player* player : {&a, &b})
        if (player->world) player->world->RunFrame(0.02f);
    }
    return static_cast<double>(now - start) / 1'000;
  }

  std::int64_t now = 1'000;
  EmbeddedServices services{{.content = ASSETS_SOURCE "/content",
                             .generatedContentFolder = ASSETS_BUILT,
                             .seed = 1,
                             .logSink = kSilentLogSink}};
  Player a, b;
};

void WarmStartUntilReadyToSearch(benchmark::State& state) {
  TwoSimulatedPlayers players;
  players.SignIn(players.a, "Ann");
  double seconds = 0;
  for (auto _ : state) {
    state.PauseTiming();
    players.a.world.reset();
    const std::int64_t start = players.now;
    state.ResumeTiming();
    players.SignIn(players.a, "Ann");
    seconds += static_cast<double>(players.now - start) / 1'000;
  }
  state.counters["game seconds"] = benchmark::Counter(seconds, benchmark::Counter::kAvgIterations);
}
BENCHMARK(WarmStartUntilReadyToSearch)->Unit(benchmark::kMillisecond);

void TwoSearchesUntilBothAreInTheBattle(benchmark::State& state) {
  double seconds = 0;
  for (auto _ : state) {
    state.PauseTiming();
    auto players = std::make_unique<TwoSimulatedPlayers>();
    players->SignIn(players->a, "Ann");
    players->SignIn(players->b, "Ben");
    state.ResumeTiming();
    for (const TwoSimulatedPlayers::Player* player : {&players->a, &players->b}) {
      const World::Scope scope(*player->world);
      player->session->QuickMatch({.owner = player->session});
    }
    seconds += players->RunUntil([&] {
      return players->a.world->GetStage().SceneName() == "BattleScene" &&
             players->b.world->GetStage().SceneName() == "BattleScene";
    });
    state.PauseTiming();
    players.reset();
    state.ResumeTiming();
  }
  state.counters["game seconds"] = benchmark::Counter(seconds, benchmark::Counter::kAvgIterations);
}
BENCHMARK(TwoSearchesUntilBothAreInTheBattle)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Viza
