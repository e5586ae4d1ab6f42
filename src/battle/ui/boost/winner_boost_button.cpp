#include "battle/ui/boost/winner_boost_button.h"

#include <cmath>

#include "battle/ui/boost/wheel_of_fortune.h"
#include "core/device/prefs.h"
#include "core/popups/toast_message.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "player/backend/game_component.h"
#include "player/changes/player_cache.h"
#include "rules/title_data.h"

namespace Viza {

REGISTER_COMPONENT(WinnerBoostButton);

int GetBoostedCoins(int addedCoins, float boostFactor) {
  if (boostFactor == 1) return addedCoins;
  return static_cast<int>(std::nearbyint(static_cast<float>(addedCoins) * boostFactor / (boostFactor - 1)));
}

void WinnerBoostButton::Setup(bool isOffered, WheelOfFortune& wheel) {
  wheelOfFortune = &wheel;
  const std::vector<float>& slots = TitleData::instance().garage().misc.winnerBoostSlots;
  Object().SetActive(isOffered && !slots.empty());
  if (!Object().OwnActive()) return;
  wheelOfFortune->SetWheel(slots);
  boostRewardCoinObject->SetActive(false);
  offer->SetActive(true);
  boostFactorAmount->text = "X?";
  const int next = Prefs::WinnerBoost::NextTimestamp;
  const bool isReady = next <= World::Current().GetClock().UnixSeconds();
  boostButton->interactable = isReady;
  timeCountText->Object().SetActive(!isReady);
  factor->SetLocalPosition({0, isReady ? 0.0f : 34.0f});  // alone in the middle, or above the time
  if (!isReady) Start(CountDown(next), timerRoutine);
}

Routine WinnerBoostButton::CountDown(int nextTimestamp) {
  const Clock& clock = World::Current().GetClock();
  for (int left; (left = nextTimestamp - clock.UnixSeconds()) > 0;) {
    timeCountText->text = Format("{0:D2}:{1:D2}", left / 60 % 60, left % 60);
    co_await NextFrame{};
  }
  Setup(true, *wheelOfFortune);
}

void WinnerBoostButton::SetPending(bool isPending) {
  pendingCover->SetActive(isPending);
  boostButton->interactable = !isPending;
}

void WinnerBoostButton::OnClick() {
  SetPending(true);
  const Ref<WinnerBoostButton> self(this);
  GameComponent::WinnerBoost(
      [self](int coins, float factor) {
        Prefs::WinnerBoost::ClearAndReset();  // the wait for the next one begins
        if (auto& game = PlayerCache::instance().lastHistory) game->wonCoin += coins;
        if (self)
          self->wheelOfFortune->Spin(factor, [self, coins, factor] {
            if (self) self->SetResult(coins, factor);
          });
      },
      [self] {
        ToastMessage::instance()->ShowMessage(0);
        if (self) self->SetPending(false);
      });
}

void WinnerBoostButton::SetResult(int coin, float boostFactor) {
  SetPending(false);
  boostButton->interactable = false;
  offer->SetActive(false);
  boostRewardCoinObject->SetActive(true);
  boostRewardCoinAmount->text = Format("+{0:N0}", GetBoostedCoins(coin, boostFactor));
  boostFactorAmount->text = Format("x{0}", boostFactor);
}

}  // namespace Viza
