#include "widgets/rewards/ui_reward_frame.h"

#include "core/images/picture_names.h"
#include "core/objects/engine_extensions.h"
#include "engine/motion/tween.h"
#include "rules/random_number_gen.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_records.h"
#include "rules/rewards/reward_type.h"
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
  rewardFrame->sprite = PictureNames::InFolder("card", RewardFrameHelper::ConvertToRarity(rarity));
  EngineExtensions::SetActiveSafetly(legendaryBack, rarity == RewardRarity::Legend);
  OnShinyEffect(rarity >= RewardRarity::Legend);
}

void UIRewardFrame::OnEnabled() { OnShinyEffect(shinyEffect && shinyEffect->IsSelfActive()); }

void UIRewardFrame::OnShinyEffect(bool on) {
  EngineExtensions::SetActiveSafetly(shinyEffect, on);
  if (!on) return m_shine.Stop();
  if (shinyEffect && !m_shine.IsRunning()) StartRoutine(Shine(), m_shine);
}

/// Moves a light across the frame from time to time. The times are random, so that neighbouring frames don't
/// shine in step.
Routine UIRewardFrame::Shine() {
  constexpr float kSeconds = 0.6f;
  SceneObject& light = *shinyEffect->Child(0);
  const float width = shinyEffect->Size().x;
  light.SetLocalPosition({-width, 0});
  co_await Seconds{static_cast<float>(RandomNumberGen::Next(0, 30)) / 10};
  while (true) {
    light.SetLocalPosition({-width, 0});
    TweenPosition(light, {width, 0}, {.seconds = kSeconds, .ease = Ease::QuadIn});
    co_await Seconds{kSeconds + static_cast<float>(RandomNumberGen::Next(25, 35)) / 10};
  }
}

}  // namespace Viza
