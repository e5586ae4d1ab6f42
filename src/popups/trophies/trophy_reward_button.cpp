#include "popups/trophies/trophy_reward_button.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/objects/engine_extensions.h"
#include "core/sound/play_sound.h"
#include "player/player_data.h"
#include "rules/rewards/reward_type_helper.h"
#include "texts/text_formats.h"
#include "widgets/badges/red_badge.h"
#include "widgets/rewards/reward_display.h"
#include "widgets/rewards/ui_reward_frame.h"

namespace Viza {

REGISTER_COMPONENT(TrophyRewardButton);

void TrophyRewardButton::SetButton(const TrophyReward& reward, std::function<void()> onClick,
                                   std::function<void()> onClickInfo) {
  m_clickHandler = std::move(onClick);
  m_clickInfoHandler = std::move(onClickInfo);
  icon->sprite = RewardDisplay::PictureName(reward);
  amountText->Object().SetActive(reward.amount > 1 || RewardTypeHelper::IsCurrencyType(reward.type));
  amountText->text = Texts::GetCommonInt(reward.amount);
  rewardFrame->Show(reward);
}

void TrophyRewardButton::SetState(TrophyRewardButtonState state) {
  m_state = state;
  EngineExtensions::SetActiveSafetly(earnableObject, state == TrophyRewardButtonState::Earnable);
  earnedObject->SetActive(state == TrophyRewardButtonState::Earned);
  SetTextColor();
}

void TrophyRewardButton::SetPending(bool pending) {
  m_isClaimPending = pending;
  EngineExtensions::SetActiveSafetly(coveredObject, pending);
  SetTextColor();
}

void TrophyRewardButton::SetTextColor() {
  const bool isEarned = m_state == TrophyRewardButtonState::Earned;
  amountText->colour = isEarned           ? Colour{0.8f, 0.8f, 0.8f, 1}
                       : m_isClaimPending ? Colour{0.5f, 0.5f, 0.5f, 0.5f}
                                          : Colour{};
}

void TrophyRewardButton::OnTapped() {
  if (m_isClaimPending) return;
  const bool isEarnable = m_state == TrophyRewardButtonState::Earnable;
  PlaySound(isEarnable ? "Purchased" : "Error");
  if (const auto handler = isEarnable ? m_clickHandler : m_clickInfoHandler) handler();
}

TrophyRewardButtonState StateOf(const TrophyReward& reward, int maxTrophy) {
  if (maxTrophy < reward.trophy) return TrophyRewardButtonState::Normal;
  const bool isEarned = std::ranges::count(PlayerData::instance().earned.trophyReward, reward.trophy) > 0;
  return isEarned ? TrophyRewardButtonState::Earned : TrophyRewardButtonState::Earnable;
}

void UpdateTrophyRewardBadge(const TrophyRewardButton& button, const TrophyReward& reward, int maxTrophy) {
  const bool isEarnable = StateOf(reward, maxTrophy) == TrophyRewardButtonState::Earnable;
  if (RedBadge* badge = button.GetRedBadge()) badge->SetIndex(reward.trophy);
  AppService::UINotification().Publish(NotificationType::TrophyRoadReward, reward.trophy, isEarnable);
}

}  // namespace Viza
