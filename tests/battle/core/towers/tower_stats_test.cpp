#include "battle/core/towers/normal_tower_base.h"
#include "fixtures/battle_test.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class TowerStatsTest : public BattleTest {};

TEST_F(TowerStatsTest, NumbersGrowWithClassLevelAndPowerUp) {
  struct Case {
    VizaType type;
    int classLevel, powerUp;
    std::int64_t damage;
    float coolTime;
  };
  using enum VizaType;
  for (const Case& one : std::initializer_list<Case>{{Std1, 1, 3, 210, 1},
                                                     {Std3, 2, 1, 110, 1},
                                                     {UnknownLegend, 3, 2, 130, 1},
                                                     {Wind, 11, 5, 280, 0.51f},
                                                     {Architect, 2, 2, 500, 1.5f},
                                                     {Switch, 3, 2, 90, 1},
                                                     {Medic, 3, 2, 90, 1.5f},
                                                     {Ninja, 5, 1, 50, 1.04f},
                                                     {Rebuilder, 5, 3, 209, 0.9f},
                                                     {Fusion, 2, 3, 90, 1.5f},
                                                     {Soul, 2, 3, 91, 1},
                                                     {Growth, 11, 5, 150, 1.5f},
                                                     {VizaType::Random, 11, 5, 495, 1},
                                                     {SolarWind, 11, 5, 210, 0.6f},
                                                     {Virus, 11, 5, 0, 3.5f},
                                                     {Trap, 11, 5, 0, 3.86f},
                                                     {Landmine, 11, 5, 8'500, 4.2f}}) {
    const auto viza = NormalTowerBase::Make(one.type);
    viza->classLevel = one.classLevel;
    EXPECT_EQ(viza->GetDamage(one.powerUp), one.damage) << NameOf(one.type);
    EXPECT_NEAR(viza->GetRealCoolTime(one.powerUp), one.coolTime, 1e-6f) << NameOf(one.type);
  }
}

TEST_F(TowerStatsTest, PanelStatsAreAvailableWithoutABattle) {
  for (const auto& type : kValues<VizaType>) {
    const auto viza = NormalTowerBase::Make(type.value);
    if (!viza) continue;
    for (const AdditionalStat& stat :
         {viza->AdditionalAlpha(), viza->AdditionalBeta(), viza->AdditionalGamma()}) {
      EXPECT_EQ(stat.type == AdditionalType::None, stat.unit == Common::Unit::None) << type.name;
      EXPECT_TRUE(std::isfinite(stat.value)) << type.name;
    }
    EXPECT_GE(viza->GetVizaInfoCoolTime(1), 0) << type.name;
    EXPECT_GE(viza->GetDefaultDamage(), 0) << type.name;
  }
  const auto growth = NormalTowerBase::Make(VizaType::Growth);
  growth->classLevel = 4;
  const AdditionalStat duration = growth->AdditionalBeta();
  EXPECT_EQ(duration.value, 12);
  EXPECT_EQ(duration.classLevelStep, -1);
  EXPECT_EQ(duration.unit, Common::Unit::Seconds);
  const auto solarWind = NormalTowerBase::Make(VizaType::SolarWind);
  EXPECT_EQ(solarWind->AdditionalAlpha().value, 6);
  solarWind->SetClassLevel(3);
  EXPECT_EQ(solarWind->AdditionalAlpha().value, 3) << "its skill halves the time";
}

TEST_F(TowerStatsTest, DamagePerSecondIncludesExplosions) {
  struct Case {
    VizaType type;
    int powerUp;
    std::int64_t dps;
  };
  using enum VizaType;
  for (const Case& one : std::initializer_list<Case>{
           {Std1, 1, 70}, {Switch, 2, 60}, {Fire, 1, 40 + 30}, {Fire, 3, 81 + 73}, {Lucky, 1, 0}})
    EXPECT_EQ(NormalTowerBase::Make(one.type)->GetDPS(one.powerUp), one.dps) << NameOf(one.type);
}

TEST_F(TowerStatsTest, PanelStatsUseTheGivenPowerUp) {
  const auto fire = NormalTowerBase::Make(VizaType::Fire);
  EXPECT_EQ(fire->AdditionalAlpha().value, 30);
  fire->infoPowerUp = 3;
  EXPECT_EQ(fire->AdditionalAlpha().value, 60);
}

TEST_F(TowerStatsTest, BuffsAreRoundedDownSeparately) {
  EXPECT_EQ(TowerBase::CalculateAttackBuffedDamage(99, 10), 108);
  NormalTowerBase& viza = PlaceTower({1, 3}, VizaType::Fire);
  viza.slotBuff->SetBuff(SlotBuffType::AttackRateUp, 12.7f);
  own.RowDamageIncreaseRate[1] = 0.05f;
  own.ColumnDamageIncreaseRate[3] = 0.05f;
  EXPECT_EQ(viza.GetBuffedAttackRate(), 22);
  EXPECT_EQ(viza.GetDamage(1), 52 + 11) << "22 % of 52 are 11.44";
}

TEST_F(TowerStatsTest, CriticalDamageIsRoundedDownOnce) {
  own.CriticalDamage = 250;
  SetNextRandomBetween(0, 0.05);
  EXPECT_EQ(TowerBase::CriticalizeDamage(own, 7).damage, 17) << "17.5 should be rounded down";
  own.AddCriticalDamage = 100;
  SetNextRandomBetween(0, 0.05);
  EXPECT_EQ(TowerBase::CriticalizeDamage(own, 7).damage, 24) << "24.5 should be rounded down";
  SetNextRandomBetween(0.05, 0.06);
  EXPECT_FALSE(TowerBase::CriticalizeDamage(own, 7).isCritical);
  SetNextRandomBetween(0.06, 0.1);
  EXPECT_TRUE(TowerBase::CriticalizeDamage(own, 7, 0.05f).isCritical);
}

}  // namespace
}  // namespace Viza
