#include "fixtures/battle_test.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

using PlayerTest = BattleTest;

TEST_F(PlayerTest, EachSummonCostsTenMorePoints) {
  Player& side = battle->Player;
  for (int dice = 1; dice <= 4; ++dice) {
    EXPECT_TRUE(side.Summon());
    EXPECT_EQ(side.VizaField.GetTotalVizaCount(), dice);
    EXPECT_EQ(side.SPMine, 100 - 5 * dice * (dice + 1));
    EXPECT_EQ(side.UsedSP(), 100 - side.SPMine);
  }
  EXPECT_FALSE(side.IsSummonable());
  EXPECT_FALSE(side.Summon()) << "the fifth summon costs 50 points";
  side.AddSP(60);
  EXPECT_TRUE(side.Summon());
  EXPECT_EQ(side.SPMine, -50)
      << "the summon should be paid from SPMine, because only the master changes SPMaster";
  EXPECT_EQ(side.SP(), 10);
  EXPECT_EQ(side.NormalTowerSummonedCount, 5);
}

TEST_F(PlayerTest, ASummonOnAFullBoardFailsWithoutCost) {
  Player& side = battle->Player;
  for (const VizaField::Slot& slot : side.VizaField.VizaSlots()) PlaceTower(slot.position, VizaType::Fire);
  EXPECT_FALSE(side.Summon());
  EXPECT_EQ(side.SP(), 100);
  EXPECT_EQ(side.SCost, 10);
}

TEST_F(PlayerTest, PowerUpsGetMoreExpensiveUpToTheFifthLevel) {
  Player& side = battle->Player;
  side.AddSPMine(2'000);
  side.PowerUp(1);
  EXPECT_EQ(side.HandPowerUp.At(1), 1) << "there should be no power-up before the first summon";
  side.Summon();
  int paid = 10;
  for (const int cost : {100, 200, 400, 700}) {
    EXPECT_EQ(side.GetPowerUpCost(1), cost);
    side.PowerUp(1);
    paid += cost;
    EXPECT_EQ(side.SP(), 2'100 - paid);
  }
  EXPECT_EQ(side.HandPowerUp.At(1), 5);
  EXPECT_EQ(side.GetPowerUpCost(1), 0);
  side.PowerUp(1);
  side.PowerUp(0, true);
  EXPECT_EQ(side.SP(), 2'100 - paid - 100)
      << "level 5 is the highest, so only the charge for slot 0 should cost points";
  EXPECT_EQ(side.HandPowerUp.At(0), 1);
  EXPECT_EQ(side.PowerUpCount, 4);
  for (int i = 0; i < 3; ++i) side.PowerUp(0);
  EXPECT_EQ(side.HandPowerUp.At(0), 3) << "there are 290 points left, and the next costs 400";
}

TEST_F(PlayerTest, NextRandomDieTypeCanBeSet) {
  Player& side = battle->Player;
  side.SetNextRandomVizaType(VizaType::Solo);  // Solo isn't in the hand, so it is ignored
  for (int i = 0; i < 100; ++i) EXPECT_NE(side.GetRandomViza(VizaType::Fire), VizaType::Fire);
  side.SetNextRandomVizaType(VizaType::Digital);
  EXPECT_EQ(side.GetRandomViza(VizaType::None), VizaType::Digital);
  std::set<VizaType> drawn;
  for (int i = 0; i < 100; ++i) drawn.insert(side.GetRandomViza(VizaType::None));
  EXPECT_EQ(drawn, (std::set<VizaType>(kTestHand.begin(), kTestHand.end())));
}

TEST_F(PlayerTest, LosingTheLastHitPointEndsTheBattle) {
  Player& side = battle->Player;
  side.HP = 2;
  side.Damage(0);
  side.Damage(-5);
  EXPECT_EQ(side.HP, 2);
  side.Damage(1);
  EXPECT_FALSE(battle->GSM->IsEndSquenceState());
  side.Damage(7);
  EXPECT_EQ(side.HP, 0);
  battle->OnFixedStep();
  EXPECT_TRUE(battle->GSM->IsEndSquenceState());
}

TEST_F(PlayerTest, RowsAndColumnsCountFromOne) {
  Player& side = battle->Player;
  side.SetDamageIncreaseRateByRow(3, 0.25f);
  side.SetCooltimeDecreaseRateByColumn(6, 0.5f);
  for (const int outside : {0, 7}) {
    side.SetDamageIncreaseRateByRow(outside, 9);
    side.SetCooltimeDecreaseRateByColumn(outside, 9);
  }
  for (int row = 0; row < 3; ++row) EXPECT_EQ(side.RowDamageIncreaseRate.At(row), row == 2 ? 0.25f : 0);
  for (int column = 0; column < 6; ++column)
    EXPECT_EQ(side.ColumnCooltimeDecreaseRate.At(column), column == 5 ? 0.5f : 0);
}

TEST_F(PlayerTest, DamageIsPublishedAtMostEveryTwoSeconds) {
  Player& side = battle->Player;
  RunFrames(100);
  const auto hit = [&] { side.AddDamageResultProperties(VizaType::Fire, 7, false); };
  hit();
  EXPECT_EQ(side.HandDamageDealt.At(0), 7);
  for (int i = 0; i < 10; ++i) hit();
  EXPECT_EQ(side.HandDamageDealt.At(0), 7);
  RunFrames(101);
  hit();
  EXPECT_EQ(side.HandDamageDealt.At(0), 12 * 7);
  side.AddDamageResultProperties(VizaType::Frozen, 1, true);
  EXPECT_EQ(side.MonsterKillCount, 1);
  EXPECT_EQ(side.GetMonsterKillCount(), 0);
  side.FlushQueuedProperties();
  EXPECT_EQ(side.GetMonsterKillCount(), 1);
}

TEST_F(PlayerTest, ActionsAreRecordedForAllReadersWhenEnabled) {
  Player& side = battle->Player;
  std::array<std::size_t, 3> readers{};
  side.Summon();
  EXPECT_TRUE(side.FlushPlayerActionData(readers[0]).empty());
  side.SetRecordPlayerAction(true);
  side.Summon();
  for (std::size_t& reader : readers) {
    const auto actions = side.FlushPlayerActionData(reader);
    ASSERT_EQ(actions.size(), 1u);
    EXPECT_EQ(actions[0].type, PlayerActionType::Summon);
    EXPECT_EQ(actions[0].cost, 20);
    EXPECT_TRUE(side.FlushPlayerActionData(reader).empty());
  }
}

}  // namespace
}  // namespace Viza
