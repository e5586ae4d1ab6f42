#include "fixtures/battle_test.h"

namespace Viza {
namespace {

class DebuffsTest : public BattleTest {
 protected:
  /// Returns the monster's slow effect after one more step.
  float RunStepAndGetSlowEffect(Monster& monster) {
    monster.OnFixedStep();
    return monster.debuffSlowEffect;
  }
  Monster& monster = SpawnMonster(100'000, 1);
  Player& side = battle->Player;
};

TEST_F(DebuffsTest, FrozenStacksUpToThreeTimes) {
  using enum DebuffEffectType;
  for (const auto& [slow, look] : std::initializer_list<std::pair<float, DebuffEffectType>>{
           {0.055f, Ice1}, {0.11f, Ice2}, {0.165f, Ice3}, {0.165f, Ice3}}) {
    monster.ApplyDebuff(side, DebuffTrait::Frozen, {.classLevel = 2}, 3);
    EXPECT_FLOAT_EQ(RunStepAndGetSlowEffect(monster), slow);
    for (const DebuffEffectType ice : {Ice1, Ice2, Ice3})
      EXPECT_EQ(monster.VisibleDebuffs().IsShown(ice), ice == look);
  }
}

TEST_F(DebuffsTest, ABlizzardAddsUpThePipsOfItsDice) {
  monster.ApplyDebuff(side, DebuffTrait::Blizzard, {.dotCount = 3}, 3, true);
  monster.ApplyDebuff(side, DebuffTrait::Blizzard, {.dotCount = 4}, 3, true);
  EXPECT_EQ(monster.FindDebuff(DebuffTrait::Blizzard)->dotCount, 7);
  EXPECT_FLOAT_EQ(RunStepAndGetSlowEffect(monster), 0.35f);
}

TEST_F(DebuffsTest, AWebExpiresAndCanBeAppliedAgain) {
  const auto measureWebTicks = [&](int level) {
    monster.ApplyDebuff(side, DebuffTrait::Web, {.classLevel = level, .powerUp = level}, 1);
    int ticks = 0;
    for (RunFrames(); monster.speed == 0; RunFrames()) {
      EXPECT_TRUE(monster.VisibleDebuffs().IsShown(DebuffEffectType::Paralysis));
      ++ticks;
    }
    EXPECT_FALSE(monster.VisibleDebuffs().IsShown(DebuffEffectType::Paralysis));
    return ticks;
  };
  EXPECT_EQ(measureWebTicks(1), 149) << "three seconds, including the step of the hit";
  EXPECT_EQ(measureWebTicks(1), 149);
  EXPECT_EQ(measureWebTicks(2), 184);
}

TEST_F(DebuffsTest, AfterAStunTheNextOneIsIgnoredForAWhile) {
  const auto stun = [&] { monster.ApplyDebuff(side, DebuffTrait::BoxerStun, {.powerUp = 1}, 1); };
  stun();
  RunFrames(76);
  const Debuff& debuff = *monster.FindDebuff(DebuffTrait::BoxerStun);
  const int end = debuff.tickEnd;
  ASSERT_EQ(end, debuff.tickStart + 75);
  for (; battle->GSM->tick < end + 90; RunFrames()) {
    stun();
    EXPECT_FALSE(debuff.active);
  }
  stun();
  EXPECT_FALSE(debuff.active) << "90 ticks after the end of the stun, the monster should still be immune";
  RunFrames();
  stun();
  EXPECT_TRUE(debuff.active) << "91 ticks after the end of the stun, the monster should no longer be immune";
}

TEST_F(DebuffsTest, APoisonHurtsEachSecondFromItsLastApplication) {
  side.CriticalDamage = 100;  // critical hits do no extra damage
  monster.ApplyDebuff(side, DebuffTrait::Infect, {.dotCount = 2, .classLevel = 3, .powerUp = 2}, 255);
  constexpr std::int64_t kDamagePerHit = 2 * 35 + 25;
  RunFrames(149);
  EXPECT_EQ(monster.HP, 100'000 - 2 * kDamagePerHit);
  RunFrames();
  EXPECT_EQ(monster.HP, 100'000 - 3 * kDamagePerHit);
}

TEST_F(DebuffsTest, ASnipersDebuffKillsInTheNextStep) {
  monster.ApplyDebuff(battle->Opponent, DebuffTrait::Sniper, {}, 1);
  const int sp = battle->Opponent.SPMaster;
  RunFrames();
  EXPECT_FALSE(monster.IsActive());
  EXPECT_EQ(battle->Opponent.SPMaster, sp + 10) << "the player who marked the monster should get the points";
}

TEST_F(DebuffsTest, ADyingVirusCarrierLeavesACloudThatHurtsOnceASecond) {
  side.CriticalDamage = 100;
  Monster &carrier = SpawnMonster(10, 3), &inside = SpawnMonster(100'000, 2.9f);
  carrier.ApplyDebuff(side, DebuffTrait::Virus, {.dotCount = 2, .powerUp = 1}, 255);
  inside.ApplyDebuff(side, DebuffTrait::Web, {.powerUp = 9}, 1);
  carrier.Kill(&side);
  RunFrames(50);
  EXPECT_EQ(inside.HP, 100'000 - 300);
  RunFrames(50);
  EXPECT_EQ(inside.HP, 100'000 - 600);
  RunFrames(100);
  EXPECT_EQ(inside.HP, 100'000 - 600) << "the cloud should only last two seconds";
  EXPECT_TRUE(side.InstallationManager.Installations().empty());
}

}  // namespace
}  // namespace Viza
