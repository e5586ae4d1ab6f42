#include "fixtures/one_world.h"

namespace Engine {
namespace {

PerWorld<int> s_number = 5;
PerWorld<std::vector<int>> s_list;

struct Manager {
  static inline int s_alive = 0;
  Manager() { ++s_alive; }
  ~Manager() {
    --s_alive;
    s_number = 3;  // other values can still be used while the world is being destroyed
  }
  int uses = 0;
};
PerWorld<std::unique_ptr<Manager>> s_manager;

TEST(World, KeepsItsOwnValues) {
  {
    World first, second;
    const World::Scope scope(first);
    s_number += 2;
    s_list->push_back(1);
    EXPECT_FALSE(*s_manager) << "reading must not create a manager";
    *s_manager = std::make_unique<Manager>();
    ++s_manager->uses;
    {
      const World::Scope other(second);
      EXPECT_EQ(s_number, 5);
      EXPECT_TRUE(s_list->empty());
      EXPECT_FALSE(*s_manager);
    }
    EXPECT_EQ(s_number, 7);
    EXPECT_EQ(s_manager->uses, 1);
  }
  EXPECT_EQ(Manager::s_alive, 0);
}

using ClockTest = OneWorld;

/// A server sends its time in whole seconds, and its reply may be up to `age` seconds old. The clock isn't
/// changed if it is within this uncertainty.
TEST_F(ClockTest, AdjustsToServerTimeOnlyAsNeeded) {
  Clock& clock = world.GetClock();
  const struct {
    std::int64_t serverAheadSeconds;  // how far the server's time is ahead of the clock
    float age;
    int expected;
  } cases[] = {{0, 0, 0}, {-1, 0, 0}, {-3, 2, 0}, {-3'600, 2, -3'597}, {3'600, 2, 3'600}};
  for (const auto& [serverAheadSeconds, age, expected] : cases) {
    const std::int32_t before = clock.UnixSeconds();
    clock.SyncUtc(before + serverAheadSeconds, age);
    EXPECT_EQ(clock.UnixSeconds() - before, expected) << serverAheadSeconds;
    RunFrames(50);
    EXPECT_EQ(clock.UnixSeconds() - before, expected + 1) << serverAheadSeconds;
  }
}

TEST_F(ClockTest, StepsAddUpExactly) {
  Clock& clock = world.GetClock();
  clock.SetRoomMilliseconds(1000);
  RunFrames(150);
  EXPECT_EQ(clock.RoomMilliseconds(), 4000) << "no step should be lost to rounding";
  EXPECT_EQ(clock.UnixSeconds(), 1'700'000'003);
  EXPECT_FLOAT_EQ(clock.GameTime(), 3);

  world.RunFrame(2);  // a long frame: most steps are dropped, but the room's time continues
  EXPECT_EQ(clock.RoomMilliseconds(), 6000);

  clock.timeScale = 0;
  RunFrames(10);
  EXPECT_FLOAT_EQ(clock.GameTime(), 5);
  EXPECT_FLOAT_EQ(clock.RealTime(), 5.2f);
  EXPECT_EQ(clock.RoomMilliseconds(), 6000);
}

TEST_F(ClockTest, TheRoomClockFollowsWithoutJumping) {
  Clock& clock = world.GetClock();
  std::int32_t service = 5000;
  const auto frame = [&](float seconds, int drift = 0) {
    service += static_cast<std::int32_t>(std::lround(seconds * 1000)) + drift;
    world.Post([&] { clock.SyncRoomTime(service, clock.RoomMilliseconds() == 0); });
    const std::int32_t before = clock.RoomMilliseconds();
    world.RunFrame(seconds);
    return clock.RoomMilliseconds() - before;
  };
  frame(0.02f);
  EXPECT_EQ(clock.RoomMilliseconds(), service);
  EXPECT_EQ(frame(0.02f, 5), 20) << "a small difference should be ignored";
  EXPECT_EQ(frame(0.01f), 0);
  EXPECT_EQ(frame(0.05f), 60);
  EXPECT_EQ(frame(0.02f, 30), 21) << "the clock should catch up gradually";
  EXPECT_EQ(frame(0.02f, -60), 19) << "the clock must not run backwards";
  EXPECT_EQ(frame(0.02f, 1000), 20 + 1000 - 25) << "after a stall, the clock should catch up at once";
}

TEST_F(ClockTest, TheRoomClockCanBeAdjustedBetweenTheStepsOfAFrame) {
  Clock& clock = world.GetClock();
  clock.SetRoomMilliseconds(1000);
  // The inner task runs after the first step of the frame.
  world.Post([&] { world.Post([&] { clock.SyncRoomTime(1060, false); }); });
  world.RunFrame(0.06f);
  EXPECT_EQ(clock.RoomMilliseconds(), 1060);
}

TEST_F(ClockTest, PostedTasksRunInOrderOnTheNextFrame) {
  std::string callOrder;
  world.Post([&] {
    callOrder += "a";
    world.Post([&] { callOrder += "c"; });
    throw std::runtime_error("test exception: the other tasks should still run");
  });
  world.Post([&] { callOrder += "b"; });
  EXPECT_EQ(callOrder, "");
  RunFrames();
  EXPECT_EQ(callOrder, "ab");
  RunFrames();
  EXPECT_EQ(callOrder, "abc");
  EXPECT_EQ(std::exchange(errors, {}).size(), 1u);
}

}  // namespace
}  // namespace Engine
