#include "rules/title_data.h"

#include "fixtures/one_world.h"
#include "rules/global_common.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/viza_type.h"

namespace Viza {

class TitleDataTest : public OneWorld {
 protected:
  TitleData& data = TitleData::instance();

  void ApplyTitleData(std::string key, std::string text) {
    data.Deserialize({{std::move(key), std::move(text)}});
  }
};

TEST_F(TitleDataTest, HasSensibleValuesBeforeAnyText) {
  EXPECT_EQ(data.season().name, "NoName");
  EXPECT_EQ(data.season().EndDate(), data.season().StartDate());
  EXPECT_EQ(data.constants().general.minsldt, 600);
  EXPECT_EQ(data.constants().boss.healer.radius, 1.5f);
  EXPECT_EQ(data.constants().towers.combo.bd, 30);
  EXPECT_EQ(data.constants().gp.rts, 21600);
}

TEST_F(TitleDataTest, UpdatesExistingValuesFromText) {
  ApplyTitleData("constants", R"({"towers": {"combo": {"bd": 50}}, "boss": {"healer": {"intv": 3}},
                         "general": {"exts": [11, "Fire"]}, "unknown": 1})");
  EXPECT_EQ(data.constants().towers.combo.bd, 50);
  EXPECT_EQ(data.constants().towers.combo.be, 1.26f);
  EXPECT_EQ(data.constants().boss.healer.intv, 3);
  EXPECT_EQ(data.constants().boss.healer.rate, 0.1f);
  EXPECT_EQ(data.constants().general.exts, (std::vector{VizaType::Electric, VizaType::Fire}));

  ApplyTitleData("season",
                 R"({"name": "Frost", "tiers": [{"order": 3}, {"order": 1, "name": "a"}, {"order": 1}]})");
  ApplyTitleData("season", R"({"name": "Fire"})");
  EXPECT_EQ(data.season().name, "Fire");
  ASSERT_EQ(data.season().tiers.size(), 3U);
  EXPECT_EQ(data.season().tiers[0].name, "a");
  EXPECT_EQ(data.season().tiers[2].order, 3);
  EXPECT_EQ(data.season().tiers[2].index, 2);
}

TEST_F(TitleDataTest, InvalidTextsDoNotAffectOtherValues) {
  ApplyTitleData("hashCode", "12");
  data.Deserialize({{"shop", "oops"}, {"hashCode", "abc"}, {"gacha", R"({"quorin": {"adCooltime": 5}})"}});
  EXPECT_EQ(data.HashCode(), 0);
  EXPECT_EQ(data.gacha().quorin.adCooltime, 5);
  ASSERT_EQ(errors.size(), 2U);
  EXPECT_EQ(errors[0], "TitleData::UpdateTitleDataElement : oops");
  errors.clear();

  ApplyTitleData("garage", R"({"misc": {"diamondForChangeNickname": "fifty", "seasonUnlockAtTier": 4}})");
  EXPECT_EQ(data.garage().misc.seasonUnlockAtTier, 4);
  EXPECT_EQ(data.garage().misc.diamondForChangeNickname, 0);
  EXPECT_EQ(errors.size(), 2U);
  errors.clear();
}

TEST_F(TitleDataTest, ShowsTheValuesToDevelopers) {
  GlobalCommon::production = false;
  std::string log;
  SetLogSink([&](LogLevel, std::string_view line) { log += std::string(line) + "\n"; });
  ApplyTitleData("constants", R"({"general": {"exts": [11]}, "dps": [{"t": 13, "v": 5}]})");
  ApplyTitleData("season", R"({"startTimestamp": 1700000000})");
  for (const char* part :
       {"Loaded TitleData.Constants\n", "djet:6\n", "exts[0]:\"Electric\"\n", "- healer -\n",
        "- tower: combo -\nbd:30  cld:10  ", "StartDate:11/14/2023 22:13:20 (1700000000)"})
    EXPECT_NE(log.find(part), std::string::npos) << part << " is not in:\n" << log;
}

TEST_F(TitleDataTest, FindsRewardsByTheirId) {
  ApplyTitleData("shop", R"({"vizaRewards": [{"id": 5, "type": 3, "amount": 2, "vizaType": "Fire"}],
                    "chestRewards": [{"id": 5}, {"id": 6, "type": "Chest", "name": "gold"}]})");
  const auto* tower = dynamic_cast<const VizaReward*>(data.shop().Find(5));
  ASSERT_NE(tower, nullptr);
  EXPECT_EQ(tower->vizaType, VizaType::Fire);
  EXPECT_EQ(tower->amount, 2);
  EXPECT_NE(data.shop().Find(6), nullptr);

  ApplyTitleData("shop", R"({"chestRewards": [{"id": 7, "type": 1}]})");
  EXPECT_EQ(data.shop().Find(7)->type, RewardType::Coin);
  EXPECT_EQ(data.shop().Find(8), nullptr) << "an unknown id must not find the nearest reward";
}

TEST(Constants, EstimateDamagePerSecond) {
  TitleData_Constants constants;
  EXPECT_EQ(constants.GetDPS(VizaType::Combo, 3, 2), 0);
  constants.dps = {{VizaType::Combo, 100, 10, 5}};
  EXPECT_EQ(constants.GetDPS(VizaType::Combo, 3, 2), 125);
}

}  // namespace Viza
