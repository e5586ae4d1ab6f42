#include "fixtures/two_clients.h"
#include "rules/waves/dungeon_wave_info.h"

namespace Viza {
namespace {

/// A is the master of a duel. B's program is modified, and B's hand doesn't justify what it sends.
class CheatingGuest : public TwoClients {
 protected:
  CheatingGuest() : TwoClients(kTestHand) {}
};

TEST_F(CheatingGuest, CannotPlaceADieWithAllPips) {
  const auto place = [this](int column, int pips) {
    In(b, [&] {
      battleB->Player.VizaField.PlaceNormalTower({0, column}, VizaType::Fire, pips, VizaCreationType::Merge);
    });
    RunFrames(3);
  };
  place(0, 7);
  for (const int pips : {1, 2, 4}) place(1, pips);
  const char* const expected = "- Fire4 - - - - - - - - - - - - - ";
  EXPECT_EQ(DescribeBoard(battleA->Opponent), expected);
  EXPECT_EQ(DescribeBoard(battleB->Player), expected) << "both clients should show the same board";
  battleA = RejoinBattle(a);
  EXPECT_EQ(DescribeBoard(battleA->Opponent), expected);
}

/// The boss of an honest guest removes a die, while the guest merges it.
TEST_F(CheatingGuest, MayMergeADieThatTheMasterRemoves) {
  const auto place = [](Battle& battle, int pips) {
    battle.Player.VizaField.PlaceNormalTower({0, 0}, VizaType::Fire, pips, VizaCreationType::Merge);
  };
  for (const int pips : {2, 4, 5}) {
    In(b, [&] { place(*battleB, pips); });
    RunFrames(3);
  }
  In(a, [&] { battleA->Opponent.VizaField.RemoveNormalTower({0, 0}, VizaCreationType::AfterGrimReaper); });
  In(b, [&] { place(*battleB, 6); });
  RunFrames(5);
  EXPECT_EQ(DescribeBoard(battleA->Opponent), DescribeBoard(battleB->Player));
}

TEST_F(CheatingGuest, CannotShootAtDiceWithoutANinja) {
  In(a, [&] {
    battleA->Player.VizaField.PlaceNormalTower({1, 1}, VizaType::Fire, 3, VizaCreationType::Default);
  });
  DungeonWaveInfo wave;
  wave.gimmickDrawing = {{0, 0, Gimmick::Types::Rock, ItemTypes::Shuriken, 1},
                         {2, 2, Gimmick::Types::Rock, ItemTypes::Soul1, 1}};
  In(a, [&] { battleA->Opponent.VizaField.InstallGimmickForDungeon(wave); });
  RunFrames(5);
  const NormalTowerBase* target = battleA->Player.VizaField.GetNormalTowerFromSlot({1, 1});
  for (const FieldPosition from : {FieldPosition{1, 1}, FieldPosition{2, 2}})
    In(b, [&] { FieldAid::StartToKill(from, battleB->Player); });
  RunFrames(100);
  EXPECT_EQ(battleA->Player.VizaField.GetNormalTowerFromSlot({1, 1}), target);

  // An obstacle with a shuriken also shoots when it breaks.
  In(b, [&] {
    VizaField& board = battleB->Player.VizaField;
    for (const int column : {1, 2})
      board.PlaceNormalTower({0, column}, VizaType::Fire, 1, VizaCreationType::PlayerSummon);
    EXPECT_TRUE(board.GetNormalTowerFromSlot({0, 2})->MergeTo(*board.GetNormalTowerFromSlot({0, 1})));
  });
  RunFrames(100);
  EXPECT_EQ(battleA->Player.VizaField.GetNormalTowerFromSlot({1, 1})->dotCount, 2);
}

/// Only dungeons have a store.
class StoreUpgrades : public TwoWorlds, public testing::WithParamInterface<std::pair<const char*, float>> {};
INSTANTIATE_TEST_SUITE_P(Modes, StoreUpgrades,
                         testing::Values(std::pair{"kr-1-GB-7", 0.0f}, std::pair{"kr-1-GC-7", 0.0f},
                                         std::pair{"kr-1-GDD001_0-7", 0.5f}));

TEST_P(StoreUpgrades, ExistOnlyInDungeons) {
  const auto& [room, expected] = GetParam();
  EnterSameBattle(room);
  In(b, [] {
    RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties(
        {{"towerDmgIncRate", 0.5f}, {"hand2_CoolDecRate", 0.5f}});
  });
  RunFrames(3);
  const RoomMember& seen = *ClientOf(a).CurrentRoom()->LocalMember()->NextMember();
  for (const char* rate : {"towerDmgIncRate", "hand2_CoolDecRate"})
    EXPECT_EQ(seen.Properties().Get<float>(std::string_view(rate)), expected) << rate;
}

}  // namespace
}  // namespace Viza
