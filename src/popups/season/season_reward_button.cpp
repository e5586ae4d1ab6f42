/*
 * Shows one reward of a tier and reacts to taps according to its state. Bind() stores the tier,
 * the reward's id and the claim callback, and starts with Locked; the owner then sets the real
 * state with SetState(). A tap on an earnable reward runs the callback. Other taps can explain the
 * reward in a bubble or a tooltip and, unless it is already earned, tell the player what prevents
 * the claim.
 */
#include "popups/season/season_reward_button.h"

#include "core/images/picture_names.h"
#include "core/objects/engine_extensions.h"
#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "popups/season/season_popup.h"
#include "popups/season/speech_bubble.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/shop.h"
#include "rules/title_data.h"
#include "texts/reward_type_extensions.h"
#include "texts/season.h"
#include "texts/text_formats.h"
#include "texts/towers.h"
#include "widgets/common_tooltip.h"
#include "widgets/rewards/reward_display.h"
#include "widgets/rewards/ui_reward_frame.h"

namespace Viza {

REGISTER_COMPONENT(SeasonRewardButton);

void SeasonRewardButton::Bind(const SeasonTier& tier, bool isQuori, SeasonPopup& popup,
                              std::function<void()> onClick) {
  m_popup = &popup;
  m_onClick = std::move(onClick);
  m_tierIndex = tier.index;
  m_isQuori = isQuori;
  m_rewardId = isQuori ? tier.quoriReward : tier.freeReward;
  // Must come after m_isQuori is set, because SetState() reads it to decide whether to show the
  // lock.
  SetState(SeasonRewardState::Locked);

  const RewardItem* reward = Reward();
  if (!reward) return;
  icon->sprite = RewardDisplay::PictureName(*reward);
  amountText->Object().SetActive(reward->amount > 1);
  amountText->text = Texts::GetCommonInt(reward->amount);
  rewardFrame->Show(*reward);
  // A chest's picture and frame depend on the chest type it has in seasons. They replace the
  // general ones set above, so this step has to come last.
  if (ChestTypeHelper::IsChest(reward->type)) {
    const ChestType chest = ChestTypeHelper::GetChestTypeForSeason(reward->type);
    icon->sprite = PictureNames::Chest(chest);
    rewardFrame->SetupChest(chest);
  }
}

const RewardItem* SeasonRewardButton::Reward() const { return TitleData::instance().shop().Find(m_rewardId); }

void SeasonRewardButton::SetState(SeasonRewardState state) {
  m_state = state;
  const bool isEarned = state == SeasonRewardState::Earned;
  earnableObject->SetActive(state == SeasonRewardState::Earnable);
  earnedObject->SetActive(isEarned);
  // The lock stands for the missing pass, not for SeasonRewardState::Locked: a free reward that is
  // still out of reach has no lock.
  EngineExtensions::SetActiveSafetly(lockedObject, m_isQuori && !PlayerData::instance().season.PassQuori);
  amountText->colour = isEarned ? Colour{0.8f, 0.8f, 0.8f, 1} : Colour{};
}

static SpeechBubbleArguments DescribeReward(const RewardItem& reward) {
  using enum SpeechBubbleType;
  const auto cardsOf = [](std::string_view what) { return Format(Texts::speechBubbleNormalFormat(), what); };
  if (reward.type == RewardType::Viza) return {.type = TextOnly, .description = cardsOf(Texts::tower())};
  if (reward.type == RewardType::KingTower)
    return {.type = TextOnly, .description = cardsOf(Texts::kingTowerText())};
  // The cast gives null for a reward that isn't a chest. Such a reward gets default arguments, as
  // an earned one does in OnTapped().
  if (const auto* chest = dynamic_cast<const ChestReward*>(&reward))
    return {.type = ChestInfo, .chestReward = chest};
  return {};
}

void SeasonRewardButton::OnTapped() {
  if (m_state == SeasonRewardState::Earnable) return m_onClick();
  const RewardItem* reward = Reward();
  if (reward)
    m_popup->Bubble().Toggle(
        Object(), m_state == SeasonRewardState::Earned ? SpeechBubbleArguments() : DescribeReward(*reward));
  if (reward && RewardTypeExtensions::OpenableTooltip(reward->type))
    CommonTooltip::instance()->Show(Object(), SimpleCommonTooltipArgs::Create(reward->type, reward->amount));
  // Comes after the bubble and the tooltip, because ShowToastMessage() asks both whether they are
  // above their target.
  if (m_state != SeasonRewardState::Earned) ShowToastMessage();
}

void SeasonRewardButton::ShowToastMessage() {
  const PlayerData& player = PlayerData::instance();
  const auto showReason = [this](std::string_view reason) {
    const bool isExplainedAbove =
        Reward() && (m_popup->Bubble().IsAboveTarget() || CommonTooltip::instance()->IsAboveTarget());
    ToastMessage::instance()->ShowMessageWithSound(reason, !isExplainedAbove);
  };
  // The first reason that applies is the one shown: the missing pass, then the crowns, then the
  // time.
  if (m_isQuori && !player.season.PassQuori) return showReason(Texts::toastNeedPassQuori());
  const SeasonTierInformation reached =
      GetTierInformation(TitleData::instance().season(), player.SeasonCrowns(), &player.season);
  // If earnableIndex is 6 and cooltimingIndex is 5, tier 7 lacks crowns, while tiers 5 and 6 have
  // enough of them but aren't open yet.
  if (m_tierIndex > reached.earnableIndex) return showReason(Texts::toastInsufficientCrowns());
  // The player has enough crowns, but the tier may still be locked by time.
  if (m_tierIndex >= reached.cooltimingIndex) return showReason(Texts::toastNotAvailableSeasonTier());
  // Neither pass, crowns nor time prevents the claim here, so another tier has to be claimed
  // first. The popup scrolls there instead of showing a message.
  m_popup->TryScrollingEarnable(false);
}

}  // namespace Viza
