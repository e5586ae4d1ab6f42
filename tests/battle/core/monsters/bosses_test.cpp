#include "fixtures/battle_test.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class BossesTest : public BattleTest {
 protected:
  explicit BossesTest(GameMode mode = GameMode::Battle, GameState state = GameState::Boss)
      : BattleTest(mode, state) {}
  Monster& SpawnBoss(BossType type, std::int64_t hp = 1'000'000, int coeffSP = 1) {
    side.MonsterManager.SpawnBoss(type, hp, coeffSP);
    return *side.MonsterManager.Monsters().back();
  }
  /// Returns the kind and the pips of all dice on the board.
  std::string DescribeBoard() {
    std::string text;
    for (const VizaField::Slot& slot : side.VizaField.VizaSlots())
      if (slot.viza)
        text += std::string(NameOf(slot.viza->vizaType)) + std::to_string(slot.viza->dotCount) + " ";
    return text;
  }
  Player& side = battle->Player;
};

TEST_F(BossesTest, EachBossAttacksOnSchedule) {
  struct Case {
    BossType type;
    int stepsUntilHit;  // steps until the die has changed: interval, attack animation and flight
    const char* expected;
  };
  for (const Case& c : std::initializer_list<Case>{{BossType::Hunter, 100 + 5 + 75, "Fire2 "},
                                                   {BossType::Reinforcer, 50 + 5 + 75, "Fire4 "},
                                                   {BossType::GrimReaper, 200 + 42 + 100, ""}}) {
    PlaceTower({1, 1}, VizaType::Fire, 3);
    Monster& boss = SpawnBoss(c.type);
    RunFrames(c.stepsUntilHit - 1);
    EXPECT_EQ(DescribeBoard(), "Fire3 ") << NameOf(c.type);
    RunFrames(2);
    EXPECT_EQ(DescribeBoard(), c.expected) << NameOf(c.type);
    boss.Remove();
    RunFrames(2);
  }
}

TEST_F(BossesTest, AShotIsCancelledWhenItsBossIsGone) {
  PlaceTower({1, 1}, VizaType::Fire, 3);
  Monster& boss = SpawnBoss(BossType::GrimReaper);
  RunFrames(250);
  ASSERT_EQ(side.Support.size(), 1u);
  EXPECT_TRUE(side.Support.front()->GetFlight().projectile);
  boss.Remove();
  RunFrames(300);
  EXPECT_EQ(DescribeBoard(), "Fire3 ");
  EXPECT_TRUE(side.Support.empty());
}

TEST_F(BossesTest, APrisonOutlivesItsBoss) {
  Monster& boss = SpawnBoss(BossType::Beholder);
  RunFrames(100 + 60 + 2);
  boss.Remove();
  const auto prisonStrength = [&] {
    float sum = 0;
    for (const VizaField::Slot& slot : side.VizaField.VizaSlots())
      sum += slot.buff.GetBuff(SlotBuffType::Prison);
    return sum;
  };
  EXPECT_EQ(prisonStrength(), 1);
  RunFrames(50 * 28);
  EXPECT_EQ(prisonStrength(), 1);
  RunFrames(50);
  EXPECT_EQ(prisonStrength(), 0.5f) << "the prison should lose half its strength shortly before it ends";
  RunFrames(50);
  EXPECT_EQ(prisonStrength(), 0);
}

TEST_F(BossesTest, SilencerSkipsSilencedDice) {
  PlaceTower({0, 0}, VizaType::Fire);
  PlaceTower({0, 1}, VizaType::Fire);
  SpawnBoss(BossType::Silencer);
  const auto silent = [&] {
    return std::ranges::count_if(side.VizaField.VizaSlots(), [](const VizaField::Slot& slot) {
      return slot.viza && slot.viza->IsSilenced();
    });
  };
  RunFrames(150 + 8 + 51);
  EXPECT_EQ(silent(), 1);
  RunFrames(150);
  EXPECT_EQ(silent(), 2);
  const std::size_t aids = side.Support.size();
  RunFrames(149);
  EXPECT_LE(side.Support.size(), aids) << "all towers are silent already, so the boss must not act";
}

TEST_F(BossesTest, AMatrixChangesOneDieAfterTheOther) {
  // Wind isn't in the hand, so no changed die can become Wind again.
  for (int column = 0; column < 4; ++column) PlaceTower({0, column}, VizaType::Wind, 2);
  SpawnBoss(BossType::Matrix);
  const auto changed = [&] { return 4 - side.VizaField.VizaCount(VizaType::Wind) / 2; };
  RunFrames(149);
  EXPECT_EQ(changed(), 0);
  RunFrames(2);
  EXPECT_EQ(changed(), 1);
  PlaceTower({2, 0}, VizaType::Wind, 2);
  RunFrames(4 * 3);
  EXPECT_EQ(side.VizaField.VizaCount(VizaType::Wind), 2)
      << "the boss must only change a new tower the next time it acts";
  for (int column = 0; column < 4; ++column)
    EXPECT_EQ(side.VizaField.GetNormalTowerFromSlot({0, column})->dotCount, 2);
}

TEST_F(BossesTest, AHealerHealsNearbyMonsters) {
  Monster& healer = SpawnBoss(BossType::Healer, 1'000);
  healer.SetDistance(2);
  Monster &near = SpawnMonster(1'000, 3.5f), &far = SpawnMonster(1'000, 5);
  for (Monster* monster : {&healer, &near, &far}) monster->HP = 500;
  RunFrames(102);
  EXPECT_EQ(healer.HP, 600);
  EXPECT_EQ(near.HP, 600);
  EXPECT_EQ(far.HP, 500);
}

TEST_F(BossesTest, SoulerRevivesUntilItsRewardIsTooHigh) {
  Monster& souler = SpawnBoss(BossType::Souler, 1'000, 7);
  ASSERT_EQ(souler.sp, 700);
  int earned = side.SPMaster;
  for (const auto& [hp, sp] : std::initializer_list<std::pair<int, int>>{{2'000, 1'400}, {4'000, 2'800}}) {
    souler.Damage(10'000, {}, false, VizaType::Fire, &side);
    ASSERT_TRUE(souler.IsActive());
    EXPECT_EQ(souler.HP, hp);
    EXPECT_EQ(souler.sp, sp);
    EXPECT_EQ(side.SPMaster, earned += sp / 2);
  }
  souler.Damage(10'000, {}, false, VizaType::Fire, &side);
  EXPECT_FALSE(souler.IsActive());
  EXPECT_EQ(side.SPMaster, earned + 2 * 2'800);
}

class CoopBossesTest : public BossesTest {
 protected:
  CoopBossesTest() : BossesTest(GameMode::Coop, GameState::Wave) {}
};

TEST_F(CoopBossesTest, BossOnTheFirstPartOfThePathSparesThePartner) {
  const float stretch = side.MonsterManager.CoopMaxDistanceUntilOwn();
  for (const auto& [distance, partnersPips] :
       std::initializer_list<std::pair<float, int>>{{0, 3}, {stretch, 2}}) {
    for (Player* one : battle->sides)
      one->VizaField.PlaceNormalTower({1, 1}, VizaType::Fire, 3, VizaCreationType::Default);
    Monster& boss = SpawnBoss(BossType::Hunter);
    for (int frame = 0; frame < 100 + 5 + 75 + 2; ++frame) {
      boss.SetDistance(distance);  // keeps the boss in place
      RunFrames(1);
    }
    EXPECT_EQ(DescribeSlot({1, 1}), "Fire2");
    EXPECT_EQ(DescribeSlot(other, {1, 1}), "Fire" + std::to_string(partnersPips)) << distance;
    boss.Remove();
    RunFrames(2);
  }
}

}  // namespace
}  // namespace Viza
