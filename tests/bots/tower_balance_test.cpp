#include <gtest/gtest.h>

#include <sstream>

#include "battle/core/towers/normal_tower_base.h"
#include "bots/balance/tower_balance.h"
#include "engine/device/assets.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// The damage per second that the Wind tower's stats promise, without critical hits.
float GetExpectedWindDPS() {
  const auto wind = NormalTowerBase::Make(VizaType::Wind);
  return static_cast<float>(wind->GetDamage(1)) / wind->GetRealCoolTime(1);
}

TEST(TowerBalance, MeasuresDamagePerSecond) {
  const TowerBalanceConfig config;
  // `critical` is 100 %, so critical hits do the same damage as others.
  const TowerTest wind{{.tower = VizaType::Wind, .testTime = 20}, 100};
  const float one = MeasureDPSPerPip(wind, config);
  EXPECT_NEAR(one, GetExpectedWindDPS(), 2);
  EXPECT_EQ(MeasureDPSPerPip(wind, config), one) << "a second measurement should give the same result";
  TowerTest many = wind;
  many.dot = 3;
  many.count = 5;
  EXPECT_NEAR(MeasureDPSPerPip(many, config), one, 2) << "the result should be the damage per pip";
  TowerTest lucky = wind;
  lucky.critical = 1'000;
  EXPECT_NEAR(MeasureDPSPerPip(lucky, config), (0.95f + 0.05f * 10) * one, 3)
      << "one of twenty hits should be critical";
  TowerTest thrown{{.tower = VizaType::Boomerang, .testTime = 300}, 100};
  const float usual = MeasureDPSPerPip(thrown, config);
  thrown.critical = 1'000;
  EXPECT_NEAR(MeasureDPSPerPip(thrown, config) / usual, 2.3f, 0.1f)
      << "a critical throw should hit six times, without loss";
  TowerTest grown = wind;
  grown.powerUp = 5;
  EXPECT_GT(MeasureDPSPerPip(grown, config), 2 * one);
  TowerTest old{{.tower = VizaType::Thermo, .testTime = 20}, 100};
  const float fresh = MeasureDPSPerPip(old, config);
  old.tower.after5m = true;
  EXPECT_LT(MeasureDPSPerPip(old, config), 0.2f * fresh) << "the tower should have cooled down";
  for (const VizaType type : {VizaType::Laser, VizaType::Landmine})
    EXPECT_GT(MeasureDPSPerPip({{.tower = type}, 100}, config), 0) << NameOf(type);
  EXPECT_ANY_THROW(MeasureDPSPerPip({}, config));
}

TEST(TowerBalance, MeasuresForTheRequestedDuration) {
  constexpr auto kSingle = TowerBalanceWaveInfo::MonsterDensity::Single;
  // With 0, the duration depends on the tower's rate of fire. 3,700 seconds are longer than a wave.
  for (const float seconds : {0.0f, 60.0f, 3'700.0f})
    EXPECT_NEAR(
        MeasureDPSPerPip({{.tower = VizaType::Wind, .testTime = seconds, .density = kSingle}, 100}, {}),
        GetExpectedWindDPS(), 2)
        << seconds;
}

TEST(TowerBalance, ReportsWhereItsFileIsInvalid) {
  static constexpr std::pair<const char*, const char*> kMistakes[] = {
      {R"({"towerz": [{"tower": "Fire"}]})", "towerz"},
      {R"({"towers": []})", "towers"},
      {R"({"towers": [{"tower": "Fire"}, {"tower": "Fier"}]})", "towers.1.tower"},
      {R"({"towers": [{"tower": "None"}]})", "towers.0.tower"},
      {R"({"towers": [{"tower": "Fire", "testTime": -1}]})", "towers.0.testTime"},
      {R"({"towers": [{"tower": "Fire"}], "counts": [1, 20]})", "counts"},
      {R"({"towers": [{"tower": "Fire"}], "dots": []})", "dots"},
  };
  for (const auto& [text, place] : kMistakes) {
    try {
      TowerBalanceConfig::GetConfig(text, "file");
      ADD_FAILURE() << "no error for " << text;
    } catch (const std::exception& mistake) {
      EXPECT_TRUE(std::string(mistake.what()).starts_with(std::string("file: ") + place)) << mistake.what();
    }
  }
  EXPECT_NO_THROW(TowerBalanceConfig::GetConfig(ReadAsset("content/bots/tower_balance_config.json").value(),
                                                "the example"));
}

TEST(TowerBalance, WritesALineForEachCombination) {
  TowerBalanceConfig config{
      .criticals = {150, 500}, .classLevels = {3}, .powerUps = {1}, .dots = {1, 2}, .counts = {1, 15}};
  config.towers = {{.tower = VizaType::Fire, .testTime = 1, .count = 4, .desc = "hot"}};
  std::ostringstream out;
  RunTowerBalance(config, "title", out, 2, {});
  std::istringstream lines(out.str());
  std::vector<std::string> all;
  for (std::string line; std::getline(lines, line);) all.push_back(line);
  ASSERT_EQ(all.size(), 2U + 2 * (2 + 4));
  EXPECT_EQ(all[0], "rarity,name,class,power,dot,count,after5m,monsterDensity,dps,desc");
  EXPECT_EQ(all[3], "Critical : 150");
  EXPECT_TRUE(all[4].starts_with("Common,Fire,3,1,1,4,False,Normal,")) << all[4];
  EXPECT_TRUE(all[4].ends_with(",hot"));
}

}  // namespace
}  // namespace Viza
