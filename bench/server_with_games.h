#pragma once
#include <pthread.h>

#include <atomic>
#include <chrono>
#include <ctime>
#include <memory>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "engine/log.h"
#include "player/session/remote_services.h"
#include "services/server.h"

namespace Viza {

/// A server in its own thread, and games in the calling thread that connect to it through sockets.
class ServerWithGames {
  using Time = std::chrono::steady_clock;

 public:
  explicit ServerWithGames(bool canEnterAnyRoom = false)
      : m_server({.services = {.content = ASSETS_SOURCE "/content",
                               .generatedContentFolder = ASSETS_BUILT,
                               .canEnterAnyRoom = canEnterAnyRoom,
                               .logSink = [](auto, auto) {}},
                  .port = 0}) {
    UsageLimits& limits = m_server.GetEmbeddedServices().GetServices().GetUsageLimits();
    // Turns the rate limits for calls off.
    limits.requests = limits.requestsWithoutAccount = RateLimiter({1, 0}, {1, 0});
    m_thread = std::thread([this] { m_server.Run(m_shouldStop); });
  }
  ~ServerWithGames() {
    m_games.clear();
    m_shouldStop = true;
    m_thread.join();
  }
  World& AddGame() {
    World& world = *m_games.emplace_back(std::make_unique<World>(WorldSettings{.virtualUtc = 0}));
    const World::Scope scope(world);
    SetLogSink([](auto, auto) {});
    UseRemoteServer("http://127.0.0.1:" + std::to_string(m_server.Port()));
    return world;
  }

  /// Runs all games in real time, in frames of 20 ms.
  template <class F>
  void RunGamesUntil(F isOver) {
    for (auto next = Time::now(); !isOver(); next += std::chrono::milliseconds(20)) {
      for (const auto& game : m_games) game->RunFrame(0.02f);
      std::this_thread::sleep_until(next);
    }
  }
  void RunGamesFor(std::chrono::seconds time) {
    RunGamesUntil([end = Time::now() + time] { return Time::now() >= end; });
  }
  /// Runs only the current game, without pauses between its frames. Throws if `isAnswered` is still false
  /// after 30 seconds.
  template <class F>
  static void WaitUntil(F isAnswered) {
    const auto end = Time::now() + std::chrono::seconds(30);
    while (!isAnswered()) {
      World::Current().RunFrame(0.001f);
      if (Time::now() > end) throw std::runtime_error("The services don't answer");
    }
  }

  /// Returns the CPU time of the server's thread, in seconds. Other programs on this machine hardly affect
  /// it.
  double ServerCpuSeconds() {
    clockid_t clock{};
    timespec time{};
    pthread_getcpuclockid(m_thread.native_handle(), &clock);
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
  }

 private:
  std::vector<std::unique_ptr<World>> m_games;
  std::atomic<bool> m_shouldStop = false;
  Server m_server;
  std::thread m_thread;
};

}  // namespace Viza
