/*
 * Shows one tier with its two rewards, and carries out claims and the purchase of a tier. Bind()
 * stores the tier and gives each button a callback to ClaimReward(); Refresh() sets the panels and
 * the button states from tier information that the popup computes once for its rows. Both requests
 * cover the popup first and end with UnblockAndRefresh(), whether they succeed or fail; a
 * successful claim gets there by way of the reward queue.
 */
#include "popups/season/season_tier_item.h"

#include "core/objects/engine_extensions.h"
#include "core/popups/toast_message.h"
#include "core/popups/yes_no_popup.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/backend/season_component.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "popups/rewards/reward_queue.h"
#include "popups/season/season_popup.h"
#include "popups/season/season_reward_button.h"
#include "popups/shop/shop_purchase.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/shop.h"
#include "rules/title_data.h"
#include "texts/failures.h"
#include "texts/season.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(SeasonTierItem);

/// Returns the tier's number, or "S" for the first tier, which is the start.
static std::string TitleOf(int tierIndex) { return tierIndex == 0 ? "S" : std::to_string(tierIndex); }

void SeasonTierItem::Bind(const SeasonTier& tier, SeasonPopup& popup) {
  m_tier = tier;
  m_popup = &popup;
  titleLabel->text = TitleOf(tier.index);
  quoriRewardButton->Bind(tier, true, popup, [this] { ClaimReward(true); });
  freeRewardButton->Bind(tier, false, popup, [this] { ClaimReward(false); });
}

void SeasonTierItem::Refresh(const SeasonTierInformation& information) {
  const PlayerData_Season& season = PlayerData::instance().season;
  // The second condition leaves out the last tier: with 11 tiers, index 10 doesn't get the panel.
  const bool isHighestReached =
      m_tier.index == information.ongoingEarnIndex && m_tier.index + 1 < information.tiersCount;
  // The tier after earnableIndex must already be open by time. With an earnableIndex of 3, that is
  // tier 4, so cooltimingIndex has to be at least 5.
  const bool canBuyTier = information.earnableIndex + 1 < information.cooltimingIndex;
  priceLabel->text = ToText(TitleData::instance().season().priceForUnlock);
  maxUnlockedPanel->SetActive(isHighestReached);
  reachedRoad->SetActive(m_tier.index <= information.ongoingEarnIndex);
  ableDiamond->SetActive(canBuyTier);
  unableDiamond->SetActive(!canBuyTier);
  minEarnablePanel->SetActive(IsNextToEarn(m_tier.index, information, season));
  quoriRewardButton->SetState(StateOf(m_tier.index, true, information, season));
  freeRewardButton->SetState(StateOf(m_tier.index, false, information, season));
  ShowOpeningCountdown(information);
}

void SeasonTierItem::ShowOpeningCountdown(const SeasonTierInformation& information) {
  // Only the first tier that is still closed by time shows a countdown; later ones stay without
  // it.
  const bool isNextToOpen = information.CheckCooltiming() && information.cooltimingIndex == m_tier.index;
  cooltimingPanel->SetActive(isNextToOpen);
  if (!isNextToOpen) return;
  const Season& season = TitleData::instance().season();
  // GetUnlockSeconds() counts from the start of the season, not from now.
  const DateTime opensAt = season.StartDate() + std::chrono::seconds(season.GetUnlockSeconds(m_tier.index));
  remainLabel->text = Format(Texts::seasonTierOpensIn(), TitleOf(m_tier.index)) + " " +
                      TimeHelper::ToString(TimeHelper::LeftTicks(opensAt));
}

// ---- Claiming a reward

void SeasonTierItem::ClaimReward(bool isQuori) {
  m_popup->SetPending(true);
  // Holds the popup's reference instead of this row, and tests it when it runs, because the reply
  // can arrive after the popup is gone.
  const auto finish = [popup = m_popup] {
    if (popup) popup->UnblockAndRefresh();
  };
  const Vec2 from = (isQuori ? quoriRewardButton : freeRewardButton)->Object().WorldPosition();
  const auto onEarn = [=, popup = m_popup](bool, RewardType, const AddedResult& added) {
    if (popup) popup->OnRewardGranted();
    QueueRewards({added}, from, finish);
  };
  const auto& earn = isQuori ? SeasonComponent::EarnSeasonQuori : SeasonComponent::EarnSeasonFree;
  // Here, finish handles the case without a reward and unblocks the popup directly. After a
  // success, it is passed to QueueRewards() instead and runs once the reward has been shown.
  earn(m_tier.index, RewardType::None, onEarn, finish);
}

// ---- Buying the next tier

void SeasonTierItem::OnBuyTierClicked() {
  // Refresh() stores whether a tier can be bought in the visibility of this object, so the check
  // agrees with what the player sees.
  if (!ableDiamond->IsSelfActive())
    return ToastMessage::instance()->ShowMessageWithSound(Texts::toastNotAvailableSeasonTier());
  // Read once and passed on, so that the question, the check of the balance and the request use
  // the same price.
  const int price = TitleData::instance().season().priceForUnlock;
  Spotlight::sceneCommand()->OpenPopup<YesNoPopup>([=, this](YesNoPopup& popup) {
    popup.SetPopup(Texts::alertPopupPassSeasonTierTitle(),
                   Format(Texts::alertPopupPassSeasonTierDesc(), price));
    popup.onYes.Add(this, [=, this] {
      if (m_popup->IsOpen()) BuyTier(price);  // SeasonPopup closes when the season ends
    });
  });
}

void SeasonTierItem::BuyTier(int price) {
  // Checked after the player has agreed, with the balance of that moment. A balance equal to the
  // price is enough.
  if (PlayerData::instance().Diamonds() < price)
    return ToastMessage::instance()->ShowMessageWithSound(Texts::alertPopupFailedWithDiamond());
  m_popup->SetPending(true);
  // The position is captured before the request, so the reply doesn't need this row to exist.
  SeasonComponent::PassSeasonTier(
      price,
      [popup = m_popup, price, place = Object().WorldPosition()] {
        // Diamonds are deducted here only in the success callback, so a failed request leaves the
        // displayed balance as it was.
        PlayerCache::instance().UpdateDiamonds(-price, place, true, false, FlyingType::Default);
        if (popup) popup->UnblockAndRefresh();
      },
      [popup = m_popup](const std::string& reason) {
        if (popup) popup->UnblockAndRefresh();
        ShopPurchase::ShowRequestError(reason);
      });
}

}  // namespace Viza
