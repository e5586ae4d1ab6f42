#include "widgets/rewards/reward_frame_helper.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/viza_type.h"

#include <gtest/gtest.h>

namespace Viza {
namespace {

TEST(RewardFrames, MatchTheRarityOfTheReward) {
  using namespace RewardFrameHelper;
  EXPECT_EQ(GetFrameRarity(RewardType::Diamond), RewardRarity::Epic);
  EXPECT_EQ(GetFrameRarity(RewardType::Ruby), RewardRarity::None);
  EXPECT_EQ(GetFrameRarity(static_cast<RewardType>(23)), RewardRarity::None);
  EXPECT_EQ(GetChestFrameRarity(ChestType::SeasonKingTower), RewardRarity::Epic);
  EXPECT_EQ(GetTowerFrameRarity(RewardType::Viza, VizaType::SolarWind), RewardRarity::Legend);
  EXPECT_EQ(GetTowerFrameRarity(RewardType::Coin, VizaType::SolarWind), RewardRarity::None);
  EXPECT_EQ(ConvertToRarity(RewardRarity::Uncommon), Rarity::Common);
  EXPECT_EQ(ConvertToRarity(RewardRarity::Myth), Rarity::None);
}

}  // namespace
}  // namespace Viza
