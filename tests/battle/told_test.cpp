#include "rules/battles/told_rows.h"
#include "worlds/two_players.h"

namespace Viza {
namespace {

class ToldInABattle : public TwoPlayers {};

/// What isn't in the table has neither a type nor a writer, and is never cleared.
TEST_F(ToldInABattle, StandsInTheTable) {
  StartGame();
  Play(30);
  const Room& room = *ClientOf(a).CurrentRoom();
  const auto expectKnown = [](const RoomTable& told, const ToldRows& rows) {
    for (const RoomEntry& entry : told.entries) {
      const ToldRow* row = FindTold(rows, entry.key);
      ASSERT_TRUE(row) << entry.key;
      ToldRow half = *row;
      half.longest /= 2;  // in other battles it may be longer, and what is too long is refused
      EXPECT_TRUE(half.Takes(entry.value)) << entry.key;
    }
  };
  expectKnown(room.Properties().ToTable(), ToldOfRooms());
  for (const auto& member : room.Members()) expectKnown(member->Properties().ToTable(), ToldOfMembers());
}

}  // namespace
}  // namespace Viza
