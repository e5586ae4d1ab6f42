#include "fixtures/battle_test.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class AidsTest : public BattleTest {
 protected:
  explicit AidsTest(GameMode mode = GameMode::Battle) : BattleTest(mode) {}
  // Returns the sum of the pips of the Wind dice. Neither hand contains Wind, so random dice are never Wind
  // dice.
  int CountWindPips() const { return side.VizaField.VizaCount(VizaType::Wind); }
  Player &side = battle->Player, &other = battle->Opponent;
};

TEST_F(AidsTest, EachAidChangesItsDieOnArrival) {
  constexpr FieldPosition kFrom{0, 0}, kTo{1, 1};
  const auto kill = [&] { FieldAid::StartToKill(kFrom, other); };
  const auto cure = [&] { FieldAid::StartToCure(kFrom, other); };
  const auto blend = [&] { FieldAid::StartToBlender(kFrom, side, 1); };
  struct Case {
    std::function<void()> start;
    float seconds;
    int pips;
    const char* expected;
  };
  for (const Case& c : std::initializer_list<Case>{{kill, 1.5f, 4, "Fire3"},
                                                   {kill, 1.5f, 1, "-"},
                                                   {cure, 1.2f, 4, "Fire5"},
                                                   {cure, 1.2f, 7, "Fire7"},
                                                   {blend, 1.0f, 6, "Fire7"},
                                                   {blend, 1.0f, 7, "Fire7"}}) {
    PlaceTower(kTo, VizaType::Fire, c.pips);
    const std::string before = DescribeSlot(kTo);
    RunFrames();
    c.start();
    RunFrames(static_cast<int>(c.seconds * 50) - 1);
    EXPECT_EQ(DescribeSlot(kTo), before);
    RunFrames(2);
    EXPECT_EQ(DescribeSlot(kTo), c.expected);
    RunFrames(120);
    EXPECT_TRUE(side.Support.empty() && other.Support.empty());
  }
}

TEST_F(AidsTest, KillAidDoesNotRemoveAReplacementDie) {
  PlaceTower({1, 1}, VizaType::Fire);
  FieldAid::StartToKill({0, 0}, other);
  RunFrames(10);
  PlaceTower({1, 1}, VizaType::Frozen);
  RunFrames(100);
  EXPECT_EQ(DescribeSlot({1, 1}), "Frozen1");
}

TEST_F(AidsTest, BlenderAddsPipsToAtMostTwoEligibleDice) {
  for (int column = 0; column < 4; ++column) PlaceTower({0, column}, VizaType::Fire, 2);
  PlaceTower({1, 0}, VizaType::Fire, 7);
  for (int column = 0; column < 5; ++column) PlaceTower({2, column}, VizaType::Blender, 2);
  FieldAid::StartToBlender({2, 2}, side, 5);
  RunFrames(60);
  EXPECT_EQ(side.VizaField.VizaCount(VizaType::Fire), 4 * 2 + 7 + 2);
}

TEST_F(AidsTest, AGhostHopsFromDieToDie) {
  for (const FieldPosition at : {FieldPosition{0, 3}, {1, 1}, {2, 2}, {2, 4}}) PlaceTower(at, VizaType::Wind);
  FieldAid::StartToGhost({0, 0}, {0, 3}, VizaType::Wind, other, 3, true);
  RunFrames(39);
  EXPECT_EQ(CountWindPips(), 4);
  RunFrames(3);
  EXPECT_EQ(CountWindPips(), 3) << "the ghost should take the first tower after 0.8 s";
  side.VizaField.RemoveNormalTower({1, 1}, VizaCreationType::Default);
  RunFrames(21);
  EXPECT_EQ(CountWindPips(), 2) << "the ghost should skip the empty slot";
  RunFrames(100);
  EXPECT_EQ(CountWindPips(), 0);
}

TEST_F(AidsTest, ChangeItemCanAlsoAffectNeighbours) {
  for (const auto& [item, left] : std::initializer_list<std::pair<ItemTypes, int>>{
           {ItemTypes::Change, 3 + 2}, {ItemTypes::ChangeWithNSEW, 0}}) {
    PlaceTower({0, 0}, VizaType::Wind, 3);
    PlaceTower({0, 1}, VizaType::Wind, 2);
    if (item == ItemTypes::Change) side.VizaField.RemoveNormalTower({0, 1}, VizaCreationType::Default);
    FieldAid::StartChange({1, 1}, Gimmick::Types::Rock, item, other);
    RunFrames(62);
    EXPECT_EQ(CountWindPips(), 0) << left;
    EXPECT_EQ(side.VizaField.GetNormalTowerFromSlot({0, 0})->dotCount, 3);
    RunFrames(120);
  }
}

class CoopAidsTest : public AidsTest {
 protected:
  CoopAidsTest() : AidsTest(GameMode::Coop) {}
};

TEST_F(CoopAidsTest, PartnersDoNotHurtEachOther) {
  PlaceTower({1, 1}, VizaType::Fire, 1);
  FieldAid::StartToKill({0, 0}, other);
  RunFrames(80);
  EXPECT_EQ(DescribeSlot({1, 1}), "Fire1");
}

}  // namespace
}  // namespace Viza
