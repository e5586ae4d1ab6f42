#include "worlds/two_players.h"

namespace Viza {
namespace {

class OnlineGame : public TwoPlayers {
 protected:
  void ExpectOneResult() {
    ASSERT_TRUE(IsOver(a) && IsOver(b));
    const auto result = [&](auto& player) {
      return ClientOf(player).CurrentRoom()->Properties().template Get<RoomTable>("result");
    };
    EXPECT_EQ(result(a), result(b));
    EXPECT_FALSE(result(a).entries.empty());
  }
};

TEST_F(OnlineGame, ADuelHasOneResult) {
  StartGame();
  Play(1200);
  ExpectOneResult();
}

}  // namespace
}  // namespace Viza
