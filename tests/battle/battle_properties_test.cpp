#include "fixtures/two_players.h"
#include "rules/battles/property_info.h"

namespace Viza {
namespace {

class BattlePropertyTest : public TwoPlayers {};

/// GetRoomPropertyInfos and GetMemberPropertyInfos must contain every property of a battle. The server uses
/// them to check who may write a property.
TEST_F(BattlePropertyTest, EveryPropertyIsInTheTables) {
  StartGame();
  Play(30);
  const Room& room = *ClientOf(a).CurrentRoom();
  const auto expectKnown = [](const RoomTable& sent, const PropertyInfos& rows) {
    for (const RoomEntry& entry : sent.entries) {
      const PropertyInfo* row = FindPropertyInfo(rows, entry.key);
      ASSERT_TRUE(row) << entry.key;
      PropertyInfo half = *row;
      // Half the permitted length must be enough here, because the value may be longer in other battles.
      half.maxBytes /= 2;
      EXPECT_TRUE(half.Accepts(entry.value)) << entry.key;
    }
  };
  expectKnown(room.Properties().ToTable(), GetRoomPropertyInfos());
  for (const auto& member : room.Members())
    expectKnown(member->Properties().ToTable(), GetMemberPropertyInfos());
}

}  // namespace
}  // namespace Viza
