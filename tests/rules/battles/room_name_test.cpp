#include "rules/battles/room_name.h"

#include <gtest/gtest.h>

namespace Viza {

TEST(RoomName, CanBeWrittenAndReadBack) {
  const struct {
    RoomName room;
    const char* name;
  } kCases[] = {
      {{"kr", "1.2.3", GameMode::Battle, {}, false, "0f3a"}, "kr-1.2.3-GB-0f3a"},
      {{"kr", "1.2.3", GameMode::Coop, {}, false, "0f3a"}, "kr-1.2.3-GC-0f3a"},
      {{"kr", "1.2.3", GameMode::Mirror, {}, true, "k7wq"}, "kr-1.2.3-GMWF-k7wq"},
      {{"kr", "1.2.3", GameMode::Dungeon, {"d7", 3}, false, "0f3a"}, "kr-1.2.3-GDd7_3-0f3a"},
      {{"kr", "1.2.3", GameMode::Dungeon, {"d7", 3}, true, "k7wq"}, "kr-1.2.3-GDWFd7_3-k7wq"},
  };
  for (const auto& [room, name] : kCases) {
    EXPECT_EQ(room.ToString(), name);
    EXPECT_EQ(RoomName::Parse(name), room) << name;
  }
  EXPECT_EQ(RoomName::Parse("nowhere"), RoomName());
}

}  // namespace Viza
