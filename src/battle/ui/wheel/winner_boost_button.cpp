#include "battle/ui/wheel/winner_boost_button.h"

#include <cmath>

#include "battle/ui/wheel/wheel_of_fortune.h"
#include "core/device/prefs.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "player/backend/failure_text.h"
#include "player/backend/game_component.h"
#include "player/changes/player_cache.h"
#include "records/functions/progress.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"

namespace Viza {

REGISTER_COMPONENT(WinnerBoostButton);

// y position of the factor while the countdown or the won coins are shown below it
static constexpr float kFactorPositionAboveText = 34;

int GetTotalFromAddedCoins(int addedCoins, float boostFactor) {
  if (boostFactor == 1) return addedCoins;
  return static_cast<int>(std::nearbyint(static_cast<float>(addedCoins) * boostFactor / (boostFactor - 1)));
}

void WinnerBoostButton::Setup(bool isOffered, WheelOfFortune& wheel, std::function<void()> whenBoosted) {
  wheelOfFortune = &wheel;
  onBoosted = std::move(whenBoosted);
  const std::vector<float>& slots = TitleData::instance().garage().misc.winnerBoostSlots;
  Object().SetActive(isOffered && !slots.empty() && !Prefs::WinnerBoost::IsTriggered());
  if (!Object().IsSelfActive()) return;
  m_offerExpiresAt = TimeHelper::NowTimestamp() + Functions::WinnerBoost::kOfferLifetimeSeconds;
  wheelOfFortune->SetWheelOnly(slots);
  boostRewardCoinObject->SetActive(false);
  boostFactorAmount->text = "X?";
  if (const int seconds = Prefs::WinnerBoost::SecondsLeft(); seconds > 0) return ShowTimeLeft(seconds);
  AnimateIcon();
}

void WinnerBoostButton::AnimateIcon() {
  boostButton->interactable = true;
  timeCountText->Object().SetActive(false);
  factorObject->SetLocalPosition({0, 0});
  iconAnimator->SetBool("play", true);
}

void WinnerBoostButton::ShowTimeLeft(int seconds) {
  boostButton->interactable = false;
  iconAnimator->SetBool("play", false);
  timeCountText->Object().SetActive(true);
  timeCountText->text = Format("{0:D2}:{1:D2}", seconds / 60 % 60, seconds % 60);
  factorObject->SetLocalPosition({0, kFactorPositionAboveText});
}

/// Disables the button because the offer has expired.
void WinnerBoostButton::DisableExpiredOffer() {
  m_offerExpiresAt = 0;
  boostButton->interactable = false;
  iconAnimator->SetBool("play", false);
  timeCountText->Object().SetActive(false);
}

void WinnerBoostButton::OnFrame() {
  const bool isOfferExpired = m_offerExpiresAt != 0 && TimeHelper::NowTimestamp() >= m_offerExpiresAt;
  if (isOfferExpired && !pendingCover->IsSelfActive()) return DisableExpiredOffer();
  if (!timeCountText->Object().IsSelfActive()) return;
  if (const int seconds = Prefs::WinnerBoost::SecondsLeft(); seconds > 0) return ShowTimeLeft(seconds);
  AnimateIcon();
}

void WinnerBoostButton::SetPending(bool isPending) {
  pendingCover->SetActive(isPending);
  boostButton->interactable = !isPending;
}

void WinnerBoostButton::OnClick() {
  SetPending(true);
  const Ref<WinnerBoostButton> self(this);
  GameComponent::WinnerBoost(
      [self](int coins, float boostFactor) {
        Prefs::WinnerBoost::Triggered = 1;
        if (auto& game = PlayerCache::instance().lastHistory) game->boostFactor = boostFactor;
        if (!self) return;
        const auto onEnd = [self, coins, boostFactor] {
          if (self) self->SetResult(coins, boostFactor);
        };
        self->wheelOfFortune->SetWheel(TitleData::instance().garage().misc.winnerBoostSlots, {}, onEnd);
        self->wheelOfFortune->Show();
        self->wheelOfFortune->Spin(boostFactor);
      },
      // If the server has applied the boost despite this failure, the next tap shows it.
      [self](const std::string& reason) {
        ToastMessage::instance()->ShowMessage(FailureText(reason));
        if (self) self->SetPending(false);
      },
      ShowSpinner());
}

void WinnerBoostButton::SetResult(int coin, float boostFactor) {
  m_offerExpiresAt = 0;
  SetPending(false);
  boostButton->interactable = false;
  iconAnimator->Object().SetActive(false);
  boostRewardCoinObject->SetActive(true);
  boostRewardCoinAmount->text = Format("+{0:N0}", GetTotalFromAddedCoins(coin, boostFactor));
  boostFactorAmount->text = Format("x{0}", boostFactor);
  factorObject->SetLocalPosition({0, kFactorPositionAboveText});
  if (onBoosted) onBoosted();
}

void WinnerBoostButton::PreviewWaiting() {
  Prefs::WinnerBoost::ClearAndReset();
  timeCountText->Object().SetActive(true);
}

}  // namespace Viza
