#include "battle/core/towers/kinds/special_fusion_act.h"
#include "fixtures/battle_test.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

using enum VizaType;

/// A duel in which the tests place and merge dice.
class MergingTest : public BattleTest {
 protected:
  explicit MergingTest(const Hand& dice = kTestHand) : BattleTest(GameMode::Battle, GameState::Boss, dice) {}
  bool Merge(FieldPosition from, FieldPosition to) { return TowerAt(from)->MergeTo(*TowerAt(to)); }
  static constexpr FieldPosition kFrom{0, 0}, kTo{1, 1};
};

TEST_F(MergingTest, OnlyEqualDiceOrFusionsMerge) {
  struct Case {
    VizaType dragged, target;
    int pips, targetPips;
    bool merges;
  };
  for (const Case& one : std::initializer_list<Case>{{Fire, Fire, 2, 2, true},
                                                     {Fire, Fire, 6, 6, true},
                                                     {Fire, Fire, 7, 7, false},
                                                     {Fire, Fire, 2, 3, false},
                                                     {Fire, Frozen, 2, 2, false},
                                                     {Fusion, Frozen, 2, 2, true},
                                                     {Frozen, Fusion, 2, 2, true},
                                                     {Fusion, Frozen, 7, 7, false}}) {
    PlaceTower(kFrom, one.dragged, one.pips);
    PlaceTower(kTo, one.target, one.targetPips);
    const int merges = own.MergeCount;
    EXPECT_EQ(Merge(kFrom, kTo), one.merges);
    EXPECT_EQ(own.MergeCount, merges + one.merges);
    EXPECT_EQ(DescribeSlot(kFrom) == "-", one.merges);
    EXPECT_EQ(TowerAt(kTo)->dotCount, one.targetPips + one.merges);
  }
}

TEST_F(MergingTest, DieThatIsNotReadyCannotBeMerged) {
  PlaceTower(kFrom, Fire);
  own.VizaField.PlaceNormalTower(kTo, Fire, 1, VizaCreationType::Growth);
  EXPECT_FALSE(Merge(kFrom, kTo));
  RunFrames(27);
  EXPECT_TRUE(Merge(kFrom, kTo));
}

TEST_F(MergingTest, DieReplacedDuringADragDoesNotMerge) {
  NormalTowerBase& dragged = PlaceTower(kFrom, Fire, 2);
  PlaceTower(kTo, Fire, 2);
  PlaceTower(kFrom, Frozen, 5);
  EXPECT_FALSE(dragged.MergeTo(*TowerAt(kTo)));
  EXPECT_FALSE(TowerAt(kTo)->MergeTo(*TowerAt(kTo))) << "a tower must not merge with itself";
  EXPECT_EQ(DescribeSlot(kFrom), "Frozen5");
  EXPECT_EQ(DescribeSlot(kTo), "Fire2");
}

TEST_F(MergingTest, CoversAreUpdatedDuringADrag) {
  NormalTowerBase& dragged = PlaceTower(kFrom, Fire, 2);
  PlaceTower(kTo, Fire, 3);
  dragged.dragging = true;
  own.VizaField.SetUnmergeableCover(&dragged);
  EXPECT_TRUE(TowerAt(kTo)->IsDarkened());
  PlaceTower(kTo, Fire, 2);
  EXPECT_FALSE(TowerAt(kTo)->IsDarkened());
  PlaceTower({2, 2}, Frozen, 2);
  EXPECT_TRUE(TowerAt({2, 2})->IsDarkened());
  EXPECT_FALSE(dragged.IsDarkened());
}

TEST_F(MergingTest, KindsCanOverrideMergingWithAFusion) {
  struct Special : NormalTowerBase, ISpecialFusionAct {
    TowerStats Stats() const override { return {}; }
    bool IsSpecialCase() const override { return true; }
    bool IsMergeableFromFusionTo(const NormalTowerBase&) const override { return true; }
    void ActWhileMergeFromFusion(NormalTowerBase&) override { hasActed = true; }
    bool hasActed = false;
  } special;
  const auto fusion = NormalTowerBase::Make(Fusion);
  EXPECT_TRUE(fusion->IsMergeableTo(special));
  fusion->ActWhileMerge(special);
  EXPECT_TRUE(special.hasActed);
}

// ---- Dice that change the board

class BoardChangingTowersTest : public MergingTest {
 protected:
  BoardChangingTowersTest() : MergingTest({Architect, Increment, Switch, Summoner, Wind}) {}
};

TEST_F(BoardChangingTowersTest, AnArchitectRepairsItselfAndThenRebuildsAnyDie) {
  SetLevel(Architect, 1);
  PlaceTower(kFrom, Architect, 7);
  PlaceTower(kTo, Wind, 7);
  EXPECT_FALSE(Merge(kFrom, kTo));
  RunFrames(588);
  EXPECT_EQ(TowerAt(kFrom)->phase, 0);
  RunFrames(4);
  EXPECT_EQ(TowerAt(kFrom)->phase, 1) << "it should be ready ten ticks before its twelve seconds are over";
  const int points = own.SP(), merges = own.ComboII;
  EXPECT_TRUE(Merge(kFrom, kTo));
  EXPECT_EQ(own.SP(), points + 30);
  EXPECT_EQ(own.ComboII, merges);
  EXPECT_NE(TowerAt(kTo)->vizaType, Wind);
  EXPECT_EQ(TowerAt(kTo)->dotCount, 7);
  EXPECT_EQ(DescribeSlot(kFrom), "Architect7");
  EXPECT_EQ(TowerAt(kFrom)->phase, 0);

  for (int round = 0; round < 20; ++round) {
    PlaceTower(kTo, Wind, 7);
    own.VizaField.SetVizaPhase(*TowerAt(kFrom), 1);
    EXPECT_TRUE(Merge(kFrom, kTo));
    EXPECT_NE(TowerAt(kTo)->vizaType, Wind);
  }
  const int longAgo = battle->GSM->GameTimestamp() - 11'000;
  own.VizaField.PlaceNormalTower(kFrom, Architect, 7, VizaCreationType::Switch, longAgo);
  RunFrames(100);
  EXPECT_EQ(TowerAt(kFrom)->phase, 0) << "a moved Architect should start its repair from the beginning";
}

TEST_F(BoardChangingTowersTest, ARepairingArchitectMergesWithAnotherOne) {
  PlaceTower(kFrom, Architect, 2);
  PlaceTower(kTo, Architect, 2);
  EXPECT_TRUE(Merge(kFrom, kTo));
  EXPECT_EQ(DescribeSlot(kFrom), "-");
  EXPECT_EQ(TowerAt(kTo)->dotCount, 3);
}

TEST_F(BoardChangingTowersTest, AnIncrementGivesAPipOrTwo) {
  struct Case {
    int pips;
    double draw;
    const char* becomes;
  };
  for (const Case& one : {Case{3, 0.18, "Wind4"}, Case{3, 0.1, "Wind5"}, Case{7, 0.18, "Wind7"}}) {
    PlaceTower(kFrom, Increment, one.pips);
    PlaceTower(kTo, Wind, one.pips);
    SetNextRandomBetween(one.draw, one.draw + 0.05);
    EXPECT_TRUE(Merge(kFrom, kTo));
    EXPECT_EQ(DescribeSlot(kTo), one.becomes);
    EXPECT_EQ(DescribeSlot(kFrom), "-");
  }
  EXPECT_EQ(own.MergeCount, 0) << "using an Increment must not count as a merge";
  EXPECT_EQ(own.Dot7SummonedCount, 0) << "the last tower already had seven pips";
}

TEST_F(BoardChangingTowersTest, SwitchSwapsPlacesAndKeepsTheTargetsAge) {
  const int age = PlaceTower(kTo, Wind, 2).creationServerTimestamp;
  RunFrames(50);
  PlaceTower(kFrom, Switch, 2);
  EXPECT_TRUE(Merge(kFrom, kTo));
  EXPECT_EQ(DescribeSlot(kFrom), "Wind2");
  EXPECT_EQ(TowerAt(kFrom)->creationServerTimestamp, age);
  EXPECT_EQ(DescribeSlot(kTo), "Switch2");
  EXPECT_NE(TowerAt(kTo)->creationServerTimestamp, age);
  PlaceTower(kFrom, Switch, 2);
  EXPECT_TRUE(Merge(kFrom, kTo));
  EXPECT_EQ(DescribeSlot(kFrom), "-") << "two Switches should merge like any two equal towers";
}

TEST_F(BoardChangingTowersTest, ASummonerBringsADieWithFewerPips) {
  SetLevel(Summoner, 1);
  for (int round = 0; round < 20; ++round) {
    for (VizaField::Slot& slot : own.VizaField.VizaSlots())
      if (slot.viza) own.VizaField.RemoveNormalTower(slot.position, VizaCreationType::Default);
    PlaceTower(kFrom, Summoner, 4);
    PlaceTower(kTo, Summoner, 4);
    EXPECT_TRUE(Merge(kFrom, kTo));
    EXPECT_EQ(own.VizaField.GetTotalVizaCount(), 2);
    const int summoned = own.VizaField.GetTotalDotCount() - 5;
    EXPECT_TRUE(summoned >= 1 && summoned <= 3) << summoned;
  }
}

TEST_F(BoardChangingTowersTest, SkilledSummonerSometimesBringsEqualPips) {
  SetLevel(Summoner, 5);
  int equals = 0, further = 0;
  for (int round = 0; round < 500; ++round) {
    for (VizaField::Slot& slot : own.VizaField.VizaSlots())
      if (slot.viza) own.VizaField.RemoveNormalTower(slot.position, VizaCreationType::Default);
    PlaceTower(kFrom, Summoner, 4);
    PlaceTower(kTo, Summoner, 4);
    Merge(kFrom, kTo);
    further += own.VizaField.GetTotalVizaCount() == 3;
    for (const VizaField::Slot& slot : own.VizaField.VizaSlots())
      equals += slot.viza && slot.viza->dotCount == 4;
  }
  EXPECT_NEAR(further, 100, 30);
  EXPECT_NEAR(equals, 240, 45) << "expected two fifths of the 600 new towers";
}

// ---- Dice that copy others or change their pips

class SelfChangingTowersTest : public MergingTest {
 protected:
  SelfChangingTowersTest() : MergingTest({Blender, Joker, Growth, Lucky, Wind}) {}
};

TEST_F(SelfChangingTowersTest, BlendersGatherPipsAndThenGiveThemAway) {
  PlaceTower({2, 2}, Wind, 1);
  const auto blend = [&](int pips) {
    PlaceTower(kFrom, Blender, pips);
    PlaceTower(kTo, Wind, pips);
    EXPECT_TRUE(Merge(kFrom, kTo));
    EXPECT_EQ(DescribeSlot(kFrom), "-");
    EXPECT_EQ(DescribeSlot(kTo), "Blender" + std::to_string(pips));
    return std::pair{int{own.BlendMode}, int{own.BlendPoint}};
  };
  EXPECT_EQ(blend(3), (std::pair{0, 3}));
  EXPECT_EQ(blend(1), (std::pair{1, 4}));
  EXPECT_EQ(blend(2), (std::pair{0, 2}));
  RunFrames(50 * 2);
  EXPECT_EQ(DescribeSlot({2, 2}), "Wind2") << "the only tower that isn't a Blender should get the pip";
  EXPECT_EQ(blend(5), (std::pair{1, 7}));
  EXPECT_EQ(blend(5), (std::pair{1, 5}));
}

TEST_F(SelfChangingTowersTest, AJokerCopiesEverythingButJokers) {
  PlaceTower(kFrom, Joker, 7);
  PlaceTower(kTo, Wind, 7);
  EXPECT_TRUE(Merge(kFrom, kTo));
  EXPECT_EQ(DescribeSlot(kFrom), "Wind7");
  EXPECT_EQ(DescribeSlot(kTo), "Wind7");
  PlaceTower(kFrom, Joker, 1);
  PlaceTower(kTo, Joker, 1);
  EXPECT_TRUE(Merge(kFrom, kTo));
  EXPECT_EQ(DescribeSlot(kFrom), "-");
}

TEST_F(SelfChangingTowersTest, GrowthSpeedDependsOnTheClassLevel) {
  SetLevel(Growth, 1);
  const int born = PlaceTower(kTo, Growth, 3).creationServerTimestamp;
  EXPECT_NEAR(TowerAt(kTo)->State(), 15, 0.03);
  RunFrames(748);
  EXPECT_EQ(TowerAt(kTo)->creationServerTimestamp, born);
  RunFrames(4);
  EXPECT_EQ(TowerAt(kTo)->dotCount, 4);

  // At class level 3, Growth dice grow after 13 seconds. In one of five cases, they grow by two pips.
  SetLevel(Growth, 3);
  int rapid = 0;
  for (int i = 0; i < 100; ++i) {
    own.VizaField.PlaceNormalTower(kTo, Growth, 6, VizaCreationType::Default);
    own.VizaField.PlaceNormalTower(kFrom, Growth, 1, VizaCreationType::Default);
    RunFrames(653);
    EXPECT_EQ(TowerAt(kTo)->dotCount, 7);
    rapid += TowerAt(kFrom)->dotCount == 3;
  }
  EXPECT_NEAR(rapid, 20, 12);
}

TEST_F(SelfChangingTowersTest, FullGrowthContinuesOnlyWithItsSkill) {
  SetLevel(Growth, 4);
  const int born = PlaceTower(kTo, Growth, 7).creationServerTimestamp;
  RunFrames(50 * 20);
  EXPECT_EQ(TowerAt(kTo)->creationServerTimestamp, born);
  SetLevel(Growth, 5);
  int same = 0;
  for (int i = 0; i < 100; ++i) {
    PlaceTower(kTo, Growth, 7);
    RunFrames(553);
    EXPECT_EQ(TowerAt(kTo)->dotCount, 7);
    same += TowerAt(kTo)->vizaType == Growth;
  }
  EXPECT_NEAR(same, 80, 12);
}

TEST_F(SelfChangingTowersTest, LuckyChangesToARandomNumberOfPips) {
  SetLevel(Lucky, 1);
  for (const auto& [draw, pips] : {std::pair{0.0, 1}, {0.24, 1}, {0.25, 2}, {0.5, 3}, {0.96, 7}, {0.99, 7}}) {
    PlaceTower(kTo, Lucky, 5);
    RunFrames(2498);
    EXPECT_EQ(DescribeSlot(kTo), "Lucky5");
    SetNextRandomBetween(draw, draw + 0.002);
    RunFrames(4);
    EXPECT_EQ(TowerAt(kTo)->dotCount, pips) << draw;
  }
}

// ---- Summon points, combos and effects on the opponent's dice

class PointsAndCombosTest : public MergingTest {
 protected:
  PointsAndCombosTest() : MergingTest({Factory, Soul, Combo, ComboII, Capital}) {}
};

TEST_F(PointsAndCombosTest, AFactoryPaysForEachPip) {
  SetLevel(Factory, 1);
  PlaceTower(kFrom, Factory, 3);
  const int points = own.SP();
  RunFrames(373);
  EXPECT_EQ(own.SP(), points);
  RunFrames(4);
  EXPECT_EQ(own.SP(), points + 15);
  RunFrames(375);
  EXPECT_EQ(own.SP(), points + 30);
  SetLevel(Factory, 6, 3);
  PlaceTower(kFrom, Factory, 3);
  RunFrames(282);
  EXPECT_EQ(own.SP(), points + 30 + 45) << "the higher level should pay after 5.6 seconds";
}

TEST_F(PointsAndCombosTest, SoulPaysWhenMergedButNotWhenMoved) {
  SetLevel(Soul, 1, 2);
  PlaceTower(kFrom, Soul, 4);
  const int points = own.SP();
  own.VizaField.RemoveNormalTower(kFrom, VizaCreationType::Switch);
  EXPECT_EQ(own.SP(), points);
  PlaceTower(kFrom, Soul, 4);
  PlaceTower(kTo, Soul, 4);
  EXPECT_TRUE(Merge(kFrom, kTo));
  EXPECT_EQ(own.SP(), points + 2 * 440);
}

TEST_F(PointsAndCombosTest, CombosAndPointsIncreaseDamage) {
  SetLevel(Combo, 1);
  SetLevel(ComboII, 1);
  SetLevel(Capital, 1);
  own.Combo = 10;
  own.ComboII = 1;
  EXPECT_EQ(PlaceTower({0, 1}, Combo).GetDamage(1), 30 + 15 * 18);
  EXPECT_EQ(PlaceTower({0, 2}, ComboII).GetDamage(1), 30 + 10);
  own.Combo = 0;
  EXPECT_EQ(TowerAt({0, 1})->GetDamage(1), 30);
  own.SPMine = 1000;
  own.SPMaster = 0;
  EXPECT_EQ(PlaceTower({0, 3}, Capital).GetDamage(1), 10 + 40);
}

TEST_F(PointsAndCombosTest, MergedCombosRaiseTheirCounter) {
  for (const auto& [draw, more] : {std::pair{0.5, 1}, {0.1, 2}}) {
    NormalTowerBase& combo = PlaceTower(kFrom, Combo, 2);
    const int before = own.Combo;
    SetNextRandomBetween(draw, draw + 0.05);
    combo.ActAfterMerge(PlaceTower(kTo, Combo, 2));
    EXPECT_EQ(own.Combo, before + more);
  }
  const int before = own.Combo;
  SetLevel(Combo, 1);
  PlaceTower(kFrom, Fusion, 2);
  PlaceTower(kTo, Combo, 2);
  EXPECT_TRUE(Merge(kFrom, kTo));
  EXPECT_EQ(own.Combo, before + 1) << "a Fusion should act like the tower that it merges with";
}

TEST_F(MergingTest, MergingCanSendAidsToTheOpponentsField) {
  struct Case {
    VizaType type;
    int pips;
    const char* becomes;
  };
  for (const Case& one : {Case{Ninja, 1, "Frozen2"}, Case{Medic, 1, "Frozen4"}}) {
    other.VizaField.PlaceNormalTower({2, 0}, Frozen, 3, VizaCreationType::Default);
    PlaceTower(kFrom, one.type, one.pips);
    PlaceTower(kTo, one.type, one.pips);
    EXPECT_TRUE(Merge(kFrom, kTo));
    RunFrames(50 * 3);
    EXPECT_EQ(DescribeSlot(other, {2, 0}), one.becomes);
  }
  std::array<std::set<int>, 2> rebuilt;
  for (int round = 0; round < 40; ++round) {
    const bool hasGhostlyTouch = round % 2 != 0;
    for (int column = 0; column < 5; ++column)
      other.VizaField.PlaceNormalTower({1, column}, Wind, 2, VizaCreationType::Default);
    other.VizaField.RemoveNormalTower({2, 0}, VizaCreationType::Default);
    PlaceTower(kFrom, Rebuilder, 3).SetClassLevel(hasGhostlyTouch ? 3 : 1);
    PlaceTower(kTo, Rebuilder, 3);
    EXPECT_TRUE(Merge(kFrom, kTo));
    RunFrames(50 * 3);
    int count = 0;
    for (int column = 0; column < 5; ++column) count += DescribeSlot(other, {1, column}) != "Wind2";
    rebuilt[hasGhostlyTouch].insert(count);
  }
  EXPECT_EQ(rebuilt[false], (std::set{1, 2, 3}))
      << "it should rebuild one tower per pip, as long as there are towers left";
  EXPECT_EQ(rebuilt[true], (std::set{1, 2, 3, 4}));
}

}  // namespace
}  // namespace Viza
