#include "fixtures/two_players.h"

namespace Viza {
namespace {

struct MissingData {
  const char* name;
  bool isOwn;  // whether A's data is missing, not B's
  RoomEntry change;
};
class UnpublishedData : public TwoPlayers, public testing::WithParamInterface<MissingData> {};
INSTANTIATE_TEST_SUITE_P(, UnpublishedData,
                         testing::Values(MissingData{"NoTower", false, {"hand4_VizaType", {}}},
                                         MissingData{"InvalidTower", false, {"hand0_VizaType", 9'999}},
                                         MissingData{"InvalidKing", false, {"king0_KingType", 77}},
                                         MissingData{"NoHitPoints", false, {"hp", {}}},
                                         MissingData{"NoOwnTower", true, {"hand0_VizaType", {}}}),
                         [](const auto& test) { return test.param.name; });

/// B's program opens the battle's scene in A's client before both have published their data.
TEST_P(UnpublishedData, MakesTheOtherClientLeaveTheBattle) {
  EnterRoomAndPublishDecks();
  TakeMasterFrom(a);
  const MissingData& missing = GetParam();
  In(missing.isOwn ? a : b,
     [&] { RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties({missing.change}); });
  RunFrames(3);
  In(b, [] { RoomClient::Instance().CurrentRoom()->SetProperties({{"masterScene", "BattleScene"}}); });
  RunFrames(5);
  ASSERT_TRUE(In(a, [] { return GameScene::Instance() != nullptr; }));
  In(b, [] { PlayerProperties::ClearProperties(*RoomClient::Instance().CurrentRoom()->LocalMember()); });
  RunFrames(50);
  EXPECT_FALSE(ClientOf(a).IsInRoom());
}

}  // namespace
}  // namespace Viza
