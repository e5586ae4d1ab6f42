// How much one machine carries: what the services' thread needs for a duel and for a call, in seconds of a
// core. Others who use this machine meanwhile hardly change it.
#include <benchmark/benchmark.h>
#include <pthread.h>

#include <chrono>
#include <ctime>
#include <thread>

#include "bots/bot_client.h"
#include "engine/log.h"
#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "player/session/remote_services.h"
#include "services/server.h"

namespace Viza {
namespace {

using Time = std::chrono::steady_clock;

/// The services as a program, and games in this thread that reach them through sockets.
class Machine {
 public:
  ~Machine() {
    worlds.clear();
    m_end = true;
    m_thread.join();
  }
  World& AddGame() {
    World& world = *worlds.emplace_back(std::make_unique<World>(WorldSettings{.virtualUtc = 0}));
    const World::Scope scope(world);
    SetLogSink([](auto, auto) {});
    ConnectToServices("http://127.0.0.1:" + std::to_string(m_server.Port()));
    return world;
  }
  /// Nobody asks so much by himself.
  void LiftBudgets() {
    Budgets& budgets = m_server.Answering().Answering().Allowances();
    budgets.calls = budgets.callsOfStrangers = Budget({1, 0}, {1, 0});
  }
  /// In frames of 20 ms, as long as they take.
  template <class F>
  void Until(F holds) {
    for (auto next = Time::now(); !holds(); next += std::chrono::milliseconds(20)) {
      for (const auto& world : worlds) world->RunFrame(0.02f);
      std::this_thread::sleep_until(next);
    }
  }
  /// What the services have had of a core.
  double Seconds() {
    clockid_t clock{};
    timespec time{};
    pthread_getcpuclockid(m_thread.native_handle(), &clock);
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
  }

  std::vector<std::unique_ptr<World>> worlds;

 private:
  std::atomic<bool> m_end = false;
  Server m_server{{.services = {.content = ASSETS_SOURCE "/content", .log = [](auto, auto) {}}, .port = 0}};
  std::thread m_thread{[this] { m_server.Run(m_end); }};
};

void DuelsAtOnce(benchmark::State& state) {
  constexpr int kDuels = 10, kSeconds = 20;
  Machine machine;
  std::vector<BotClient*> players;
  for (int i = 0; i < 2 * kDuels; ++i) {
    const World::Scope scope(machine.AddGame());
    players.push_back(&BotClient::Begin("player " + std::to_string(i)));
  }
  machine.Until([&] { return std::ranges::all_of(players, &BotClient::HasBegunBattle); });
  double seconds = 0;
  for (auto _ : state) {
    const double before = machine.Seconds();
    const auto end = Time::now() + std::chrono::seconds(kSeconds);
    machine.Until([&] { return Time::now() >= end; });
    seconds += machine.Seconds() - before;
  }
  if (std::ranges::any_of(players, &BotClient::HasEnded)) state.SkipWithError("a duel has ended");
  state.counters["duels at once"] = kDuels * kSeconds / seconds;
}
BENCHMARK(DuelsAtOnce)->Iterations(1)->UseRealTime()->Unit(benchmark::kSecond);

/// The longest of the calls that games make often: all records of a player.
void CallsInASecond(benchmark::State& state) {
  Machine machine;
  machine.LiftBudgets();
  const World::Scope scope(machine.AddGame());
  BotClient::Begin("player");
  machine.Until([] { return RoomClient::Instance().IsInRoom(); });  // it has all its records by then
  int sent = 0, answered = 0;
  const double before = machine.Seconds();
  for (auto _ : state) {
    for (int i = 0; i < 32; ++i, ++sent)
      AccountClient::Instance().Send(GetPlayerCombinedInfo{{true, true, true, true}},
                                     [&](const auto&) { ++answered; });
    while (answered < sent) World::Current().RunFrame(0.001f);
  }
  state.counters["calls/s"] = sent / (machine.Seconds() - before);
}
BENCHMARK(CallsInASecond)->Iterations(200)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Viza
