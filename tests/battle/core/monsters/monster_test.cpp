#include "fixtures/battle_test.h"
#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class MonsterTest : public BattleTest {
 protected:
  MonsterTest() : BattleTest(GameMode::Battle, GameState::Wave) {}
  Player& side = battle->Player;
};

TEST_F(MonsterTest, SlowdownsAreLimited) {
  struct Case {
    const char* what;
    float slow, sideSpeedUp, sideSlow;
    bool isStunned, isHeld;
    float expected;
  };
  constexpr float kSpeed = Constants::monsterSpeed;
  for (const Case& c : std::initializer_list<Case>{
           {"normal speed", 0, 0, 0, false, false, kSpeed},
           {"debuffs slow by half at most", 0.7f, 0, 0, false, false, kSpeed * 0.5f},
           {"the side slows by 0.4 at most", 0, 0, 0.6f, false, false, kSpeed * 0.6f},
           {"both together leave a tenth", 0.7f, 0, 0.6f, false, false, kSpeed * 0.1f},
           {"speeding up has no limit", 0, 2, 0, false, false, kSpeed * 3},
           {"a stunned monster still moves slowly", 0.5f, 0, 0, true, false, 0.1f},
           {"a web stops a monster, even with other debuffs", 0, 2, 0, true, true, 0}}) {
    Monster& monster = SpawnMonster(1'000, 1);
    const auto apply = [&](DebuffTrait trait, DebuffParameters parameters) {
      monster.ApplyDebuff(side, trait, parameters, 1);
    };
    // Blizzard alone can't exceed the limit for the sum of all slow debuffs, so Frozen is added.
    if (c.slow > 0) {
      apply(DebuffTrait::Blizzard, {.dotCount = static_cast<int>(c.slow / 0.05f + 0.5f)});
      apply(DebuffTrait::Frozen, {});
    }
    if (c.isStunned) apply(DebuffTrait::BoxerStun, {.powerUp = 1});
    if (c.isHeld) apply(DebuffTrait::Web, {.powerUp = 1});
    side.StaticDebuffSpeedUp = c.sideSpeedUp;
    side.StaticDebuffSlow = c.sideSlow;
    monster.OnFixedStep();
    EXPECT_NEAR(monster.speed, c.expected, 1e-6f) << c.what;
    EXPECT_NEAR(monster.distance, 1 + c.expected * 0.02f, 1e-6f) << c.what;
  }
}

TEST_F(MonsterTest, SpeedDependsOnTheMonsterType) {
  for (const auto& [type, seconds] : std::initializer_list<std::pair<MonsterType, int>>{
           {MonsterType::Normal, 16}, {MonsterType::Speed, 8}, {MonsterType::Big, 18}}) {
    side.MonsterManager.Spawn(type, Owner::Player, 1'000, 1);
    Monster& monster = *side.MonsterManager.Monsters().back();
    for (int step = 0; step < seconds * 50; ++step) monster.OnFixedStep();
    EXPECT_NEAR(monster.distance, 8.125f, 1e-3f) << NameOf(type);
  }
}

TEST_F(MonsterTest, DamageRatesAreAddedWithoutRoundingErrors) {
  Monster& monster = SpawnMonster(10'000, 1);
  side.KingTowerDamageIncreaseRate = 0.3f;
  const auto hit = [&](float weaker, float damageIncrease, auto by) {
    monster.debuffWeakEffect = weaker;
    side.TowerDamageIncreaseRate = damageIncrease;
    const std::int64_t before = monster.HP;
    monster.Damage(1'000, {}, false, by, &side);
    return before - monster.HP;
  };
  EXPECT_EQ(hit(0, 0, VizaType::Fire), 1'000);
  EXPECT_EQ(hit(0.1f, 0, VizaType::Fire), 1'100);
  EXPECT_EQ(hit(0.2f, 0.5f, VizaType::Fire), 1'700)
      << "0.2 + 0.5 should count as 0.7, not as the next lower float";
  EXPECT_EQ(hit(0, 0, KingTowerType::Iron), 1'300);
}

TEST_F(MonsterTest, LastHitCountsOnlyTheRemainingHitPoints) {
  Monster& monster = SpawnMonster(300, 1);
  const int sp = side.SPMaster;
  monster.Damage(1'000, {}, false, VizaType::Fire, &side);
  EXPECT_FALSE(monster.IsActive());
  side.propertyQueue.Flush();
  EXPECT_EQ(side.HandDamageDealt.At(side.GetHandSlot(VizaType::Fire)), 300);
  EXPECT_EQ(side.HandKillCount.At(side.GetHandSlot(VizaType::Fire)), 1);
  EXPECT_EQ(side.SPMaster, sp + 10);
  monster.Damage(1'000, {}, false, VizaType::Fire, &side);
  EXPECT_EQ(side.SPMaster, sp + 10) << "a dead monster must not pay again";
  side.AddSPEarningRate = 0.5f;
  SpawnMonster(300, 1).Kill(&side);
  EXPECT_EQ(side.SPMaster, sp + 10 + 15);
}

TEST_F(MonsterTest, DelayedHitDoesNotHurtAReusedMonster) {
  Monster& first = SpawnMonster(1'000, 1);
  first.DamageWithDelay(400, false, 3.1f, VizaType::Electric, &side);
  first.Remove();
  RunFrames(151);
  Monster& second = SpawnMonster(1'000, 1);
  ASSERT_EQ(&second, &first) << "this test needs the pool to reuse the object";
  RunFrames(10);
  EXPECT_EQ(second.HP, 1'000);
  second.DamageWithDelay(400, false, 0.1f, VizaType::Electric, &side);
  RunFrames(4);
  EXPECT_EQ(second.HP, 1'000);
  RunFrames(2);
  EXPECT_EQ(second.HP, 600);
}

TEST_F(MonsterTest, EscapedMonsterCostsHitPointsButStillPays) {
  const int hp = side.HP, sp = side.SPMaster;
  side.MonsterManager.Spawn(MonsterType::Big, Owner::Player, 1'000, 1);
  Monster& monster = *side.MonsterManager.Monsters().back();
  monster.SetDistance(side.MonsterManager.TotalDistance() - monster.Radius());
  RunFrames();
  EXPECT_FALSE(monster.IsActive());
  EXPECT_EQ(side.HP, hp - 2);
  EXPECT_EQ(side.SPMaster, sp + 50);
}

TEST_F(MonsterTest, TheBattleEndsOnceWhenTwoGetThroughTogether) {
  side.HP = 1;
  for (int i = 0; i < 2; ++i) SpawnMonster(1'000, 100);
  RunFrames(3);
  EXPECT_EQ(side.HP, 0);
  EXPECT_TRUE(battle->GSM->IsEndSquenceState());
}

TEST_F(MonsterTest, HealingStopsAtTheFullHitPoints) {
  Monster& monster = SpawnMonster(1'000, 1);
  monster.Heal(0.1f);
  EXPECT_EQ(monster.HP, 1'000);
  monster.Damage(950, {}, false, VizaType::Fire, &side);
  monster.Heal(0.1f);
  EXPECT_EQ(monster.HP, 150);
  monster.Heal(2);
  EXPECT_EQ(monster.HP, 1'000);
}

}  // namespace
}  // namespace Viza
