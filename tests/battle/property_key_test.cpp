#include "fixtures/two_players.h"
#include "rules/battles/property_info.h"

namespace Viza {
namespace {

class ToldInABattle : public TwoPlayers {};

/// ToldOfRooms and ToldOfMembers must contain every property of a battle. The server uses them to check who
/// may write a property.
TEST_F(ToldInABattle, PropertiesAreListedInTheTable) {
  StartGame();
  Play(30);
  const Room& room = *ClientOf(a).CurrentRoom();
  const auto expectKnown = [](const RoomTable& told, const ToldRows& rows) {
    for (const RoomEntry& entry : told.entries) {
      const ToldRow* row = FindTold(rows, entry.key);
      ASSERT_TRUE(row) << entry.key;
      ToldRow half = *row;
      // Half the permitted length must be enough here, because the value may be longer in other battles.
      half.longest /= 2;
      EXPECT_TRUE(half.Takes(entry.value)) << entry.key;
    }
  };
  expectKnown(room.Properties().ToTable(), ToldOfRooms());
  for (const auto& member : room.Members()) expectKnown(member->Properties().ToTable(), ToldOfMembers());
}

}  // namespace
}  // namespace Viza
