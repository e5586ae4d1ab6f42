#include "worlds/one_world.h"

namespace Engine {
namespace {

PerWorld<int> s_number = 5;
PerWorld<std::vector<int>> s_list;

struct Manager {
  static inline int s_alive = 0;
  Manager() { ++s_alive; }
  ~Manager() {
    --s_alive;
    s_number = 3;  // other values can still be used while the world ends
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
    EXPECT_FALSE(*s_manager) << "asking never makes one";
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

TEST_F(ClockTest, StepsAddUpExactly) {
  Clock& clock = world.GetClock();
  clock.SetRoomMilliseconds(1000);
  Frames(150);
  EXPECT_EQ(clock.RoomMilliseconds(), 4000) << "one step a frame, none lost to rounding";
  EXPECT_EQ(clock.UnixSeconds(), 1'700'000'003);
  EXPECT_FLOAT_EQ(clock.GameTime(), 3);

  world.RunFrame(2);  // a stall: most steps are dropped, but the room went on without us
  EXPECT_EQ(clock.RoomMilliseconds(), 6000);

  clock.timeScale = 0;
  Frames(10);
  EXPECT_FLOAT_EQ(clock.GameTime(), 5);
  EXPECT_FLOAT_EQ(clock.RealTime(), 5.2f);
  EXPECT_EQ(clock.RoomMilliseconds(), 6000);
}

TEST_F(ClockTest, NewsArrivesInOrderOnTheNextFrame) {
  std::string heard;
  world.Post([&] {
    heard += "a";
    world.Post([&] { heard += "c"; });
    throw std::runtime_error("one failure stays small");
  });
  world.Post([&] { heard += "b"; });
  EXPECT_EQ(heard, "");
  Frames();
  EXPECT_EQ(heard, "ab");
  Frames();
  EXPECT_EQ(heard, "abc");
  EXPECT_EQ(std::exchange(errors, {}).size(), 1u);
}

}  // namespace
}  // namespace Engine
