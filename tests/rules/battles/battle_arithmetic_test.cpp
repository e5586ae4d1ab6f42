#include <limits>
#include <set>

#include "fixtures/one_world.h"
#include "rules/battles/dps_calculator.h"
#include "rules/clipboard.h"
#include "rules/random_number_gen.h"
#include "rules/towers/skill_helper.h"
#include "rules/towers/tower_helper.h"
#include "rules/towers/tower_records.h"
#include "rules/towers/viza_type.h"

namespace Viza {

using BattleArithmeticTest = OneWorld;

TEST_F(BattleArithmeticTest, MirrorDecksContainDifferentTowers) {
  for (int seed = 0; seed < 300; ++seed) {
    RandomNumberGen::Refresh(seed);
    const std::vector<VizaType> towers = TowerHelper::GetRandomMirrorTowers();
    const double next = RandomNumberGen::NextDouble();
    EXPECT_EQ(std::set(towers.begin(), towers.end()).size(), 5U);
    EXPECT_LE(std::ranges::count_if(towers, TowerHelper::IsDealess), 2);
    const auto dealers = TowerHelper::Dealers();
    EXPECT_TRUE(
        std::ranges::any_of(towers, [&](VizaType type) { return std::ranges::count(dealers, type) > 0; }));

    // GetRandomMirrorTowers should have drawn ten numbers.
    RandomNumberGen::Refresh(seed);
    for (int i = 0; i < 10; ++i) RandomNumberGen::NextDouble();
    EXPECT_EQ(RandomNumberGen::NextDouble(), next);
  }
}

TEST(DPSCalculator, MeasuresTheLastTwoSeconds) {
  DPSCalculator meter;
  meter.Init(5000);
  EXPECT_EQ(meter.GetDPS(5000), 0);
  for (int time = 0; time < 10000; time += 50) {
    meter.AddDamage(5000 + time, 5);
    if (time == 1000) EXPECT_EQ(meter.GetDPS(6000), 100);
  }
  EXPECT_EQ(meter.GetDPS(15000), 100);
  EXPECT_EQ(meter.GetDPS(16000), 50);
  EXPECT_EQ(meter.GetDPS(20000), 0);
  EXPECT_EQ(meter.MaxDPS(), 100);
  meter.AddDamage(4000, 1000);  // ignored, because the meter starts at 5000; the loop above has added 1000
  EXPECT_EQ(meter.FlushDamageRecord(), 1000);
  EXPECT_EQ(meter.FlushDamageRecord(), 0);
  for (const int dps : {100, 200}) {
    meter.AddDamage(20'000, 200);
    EXPECT_EQ(meter.GetDPS(20'500), dps) << "damage that is reported late should count too";
  }

  for (const int time : {21'000, 21'100}) meter.AddDamage(time, std::numeric_limits<std::int64_t>::max());
  EXPECT_GT(meter.GetDPS(22'000), 0)
      << "an opponent's client can send any number, so the sum must not overflow";
  EXPECT_GT(meter.FlushDamageRecord(), 0);
}

TEST_F(BattleArithmeticTest, SkillsGrowWithTheClassLevel) {
  const BaseSkillDataAsset skill{.BaseValue = 20,
                                 .ClassLevelPerValue = 2,
                                 .BaseCoolTime = 30,
                                 .ClassLevelPerCoolTime = 1,
                                 .BaseDuration = 5,
                                 .ClassLevelPerDuration = 0.5f};
  EXPECT_EQ(SkillHelper::CalculateSkillValue(skill, 1), 20);
  EXPECT_EQ(SkillHelper::CalculateSkillValue(skill, 4), 26);
  EXPECT_EQ(SkillHelper::CaclulateSkillCoolTime(skill, 4), 27);
  EXPECT_EQ(SkillHelper::CaclulateSkillDuration(skill, 4), 6.5f);
}

TEST_F(BattleArithmeticTest, PassiveSkillsCanDoubleTheGain) {
  using SkillHelper::PassiveSkill;
  const PassiveSkill certain{SkillEffectType::GainDoubleSPRate, 100};
  const PassiveSkill never{SkillEffectType::GainDoubleSPRate, 0};
  const PassiveSkill other{SkillEffectType::SlotBuff, 100};
  const std::array skills{certain, never, other, certain};
  RandomNumberGen::Refresh(0);
  const auto gain = SkillHelper::GetSkillBuffedGainedSP(30, skills);
  EXPECT_EQ(gain.total, 120);
  EXPECT_EQ(gain.fromSkills, 90);
  EXPECT_EQ(RandomNumberGen::Next(100), 55);  // the fourth number, because `other` draws none
}

TEST_F(BattleArithmeticTest, ClipboardPastesOnlyTheCopiedType) {
  EXPECT_FALSE(Clipboard::Instance().IsPastable<Deck>());
  Clipboard::Instance().SetData(Deck{KingTowerType::Iron, {VizaType::Fire}});
  EXPECT_TRUE(Clipboard::Instance().IsPastable<Deck>());
  EXPECT_FALSE(Clipboard::Instance().IsPastable<VizaType>());
  Clipboard::Instance().Reset();
  EXPECT_FALSE(Clipboard::Instance().IsPastable<Deck>());
}

}  // namespace Viza
