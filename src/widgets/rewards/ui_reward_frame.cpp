#include "widgets/rewards/ui_reward_frame.h"

#include "core/images/picture_names.h"
#include "core/objects/engine_extensions.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_records.h"
#include "rules/rewards/shop.h"

namespace Viza {

REGISTER_COMPONENT(UIRewardFrame);

void UIRewardFrame::Show(const RewardItem& reward) {
  Init(reward.type);
  if (const auto* tower = dynamic_cast<const VizaReward*>(&reward)) SetupTower(reward.type, tower->vizaType);
}

void UIRewardFrame::Show(const TrophyReward& reward) {
  Init(reward.type);
  SetupTower(reward.type, reward.vizaType);
  if (reward.type == RewardType::Chest) SetupChest(ChestTypeHelper::GetChestType(reward.chest.id));
}

void UIRewardFrame::Show(const MailReward& reward) {
  Init(reward.type);
  SetupTower(reward.type, reward.towerType);
  if (reward.type == RewardType::Chest) SetupChest(ChestTypeHelper::GetChestType(reward.chestId));
}

void UIRewardFrame::Init(RewardType type) { UpdateRewardFrame(RewardFrameHelper::GetFrameRarity(type)); }
void UIRewardFrame::SetupTower(RewardType type, VizaType tower) {
  UpdateRewardFrame(RewardFrameHelper::GetTowerFrameRarity(type, tower));
}
void UIRewardFrame::SetupChest(ChestType chest) {
  UpdateRewardFrame(RewardFrameHelper::GetChestFrameRarity(chest));
}

void UIRewardFrame::UpdateRewardFrame(RewardRarity rarity) {
  if (rarity == RewardRarity::None) return;
  rewardFrame->sprite = PictureNames::Named("card", RewardFrameHelper::ConvertToRarity(rarity));
  EngineExtensions::SetActiveSafetly(legendaryBack, rarity == RewardRarity::Legend);
}

}  // namespace Viza
