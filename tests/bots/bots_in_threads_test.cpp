#include <gtest/gtest.h>

#include <atomic>
#include <barrier>
#include <thread>

#include "bots/bot_client.h"
#include "bots/bots.h"
#include "fixtures/content_copy.h"
#include "services/embedded_services.h"
#include "services/thread_bridge.h"

namespace Viza {

/// Four threads each play a match, with a server and bots of their own. If built with -fsanitize=thread, the
/// test also finds data that the threads share without protection.
TEST(BotsInThreads, PlayMatchesInParallel) {
  std::atomic<int> played = 0;
  const auto play = [&] {
    EmbeddedServices services({.content = ContentFolderForTestClock(), .logSink = [](auto, auto) {}});
    const Bots bots(services, 1, [](auto, auto) {});
    World world({.dataFolder = {}, .virtualUtc = 0});
    const World::Scope scope(world);
    SetLogSink([](auto, auto) {});
    services.Connect(world);
    BotClient& person = BotClient::Create("person");
    person.maxBattleSeconds = 60;
    for (std::int64_t now = 0; !person.HasEnded() && now < 90'000; now += 20) {
      services.Step(now, now / 1'000);
      world.RunFrame(0.02f);
    }
    played += person.HasLeftBattle();
  };
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i) threads.emplace_back(play);
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(played, 4);
}

/// A player in another thread plays a match through the ThreadBridge. The bots of the server program are
/// connected in the same way.
TEST(ThreadBridge, ConnectsAnotherThreadToTheServices) {
  constexpr std::int64_t kEndMilliseconds = 90'000;
  EmbeddedServices services({.content = ContentFolderForTestClock(), .logSink = [](auto, auto) {}});
  ThreadBridge threadBridge(services);
  std::barrier turn(2);  // keeps the clocks of both threads in step
  bool hasLeftNormally = false;
  std::thread player([&] {
    World world({.dataFolder = {}, .virtualUtc = 0});
    const World::Scope scope(world);
    SetLogSink([](auto, auto) {});
    threadBridge.Connect(world);
    BotClient& person = BotClient::Create("person");
    person.maxBattleSeconds = 60;
    for (std::int64_t now = 0; now < kEndMilliseconds; now += 20) {
      turn.arrive_and_wait();
      threadBridge.RunReplyCallbacks();
      world.RunFrame(0.02f);
    }
    hasLeftNormally = person.HasLeftBattle();
  });
  const Bots bots(services, 1, [](auto, auto) {});
  for (std::int64_t now = 0; now < kEndMilliseconds; now += 20) {
    turn.arrive_and_wait();
    services.Step(now, now / 1'000);
    threadBridge.ForwardRequests();
  }
  player.join();
  EXPECT_TRUE(hasLeftNormally);
}

}  // namespace Viza
