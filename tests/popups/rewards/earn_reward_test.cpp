#include "popups/rewards/earn_reward.h"

#include "player/changes/player_cache.h"
#include "popups/progression/chest_result_popup.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/viza_type.h"
#include "worlds/one_scene.h"

namespace Viza {
namespace {

class EarningRewards : public OneScene {
 protected:
  Popup* Earn(RewardType type, const AddedResult& added) {
    return EarnReward(type, added, [this] { ++ends; }, {});
  }
  int ends = 0;
};

TEST_F(EarningRewards, CountsAmountsAtOnce) {
  EXPECT_FALSE(Earn(RewardType::Diamond, {.coin = 7, .diamond = 50}));
  EXPECT_EQ(PlayerCache::instance().diamonds(), 50);
  EXPECT_EQ(PlayerCache::instance().coins, 0);
  EXPECT_EQ(ends, 1);
}

TEST_F(EarningRewards, WaitsUntilTheChestIsSeen) {
  Popup* chest =
      Earn(RewardType::RareChest, {.coin = 300, .towers = {{.towerType = VizaType::Fire, .amount = 2}}});
  ASSERT_TRUE(chest);
  EXPECT_EQ(ends + PlayerCache::instance().coins, 0);
  chest->Close();
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(PlayerCache::instance().coins, 300);
}

TEST_F(EarningRewards, ListsTowersThatCameTogether) {
  Popup* list = Earn(RewardType::Tower, {.coin = 300, .towers = {{VizaType::Fire, 2}, {VizaType::Wind, 1}}});
  ASSERT_TRUE(dynamic_cast<ChestResultPopup*>(list));
  list->Close();  // before the coins have flown
  EXPECT_EQ(PlayerCache::instance().coins, 300);
  Frames(60);
  EXPECT_EQ(PlayerCache::instance().coins, 300);
  EXPECT_EQ(ends, 1);
}

TEST_F(EarningRewards, EndsWhenNothingWasGranted) {
  for (const RewardType type : {RewardType::Viza, RewardType::KingTower, RewardType::None})
    EXPECT_FALSE(Earn(type, {})) << NameOf(type);
  EXPECT_EQ(ends, 3);
}

}  // namespace
}  // namespace Viza
