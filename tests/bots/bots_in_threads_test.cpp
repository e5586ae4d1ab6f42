#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "bots/bot_client.h"
#include "bots/bots.h"
#include "services/embedded_services.h"

namespace Viza {

/// Worlds and services share only what nobody writes. Built with -fsanitize=thread, this proves it.
TEST(BotsInThreads, PlayWholeMatchesSideBySide) {
  std::atomic<int> played = 0;
  const auto play = [&] {
    EmbeddedServices services({.content = ASSETS_SOURCE "/content", .log = [](auto, auto) {}});
    const Bots bots(services, 1, [](auto, auto) {});
    World world({.dataFolder = {}, .virtualUtc = 0});
    const World::Scope scope(world);
    SetLogSink([](auto, auto) {});
    services.Connect(world);
    BotClient& person = BotClient::Begin("person");
    person.battleSeconds = 60;
    for (std::int64_t now = 0; !person.HasEnded() && now < 90'000; now += 20) {
      services.Step(now, now / 1'000);
      world.RunFrame(0.02f);
    }
    played += person.HasSucceeded();
  };
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i) threads.emplace_back(play);
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(played, 4);
}

}  // namespace Viza
