#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"

namespace Viza {

class WheelOfFortune;

/// Lets the winner of a duel multiply the won coins on a wheel. If the last use was too recent, it shows the
/// time until the next one.
class WinnerBoostButton : public Component {
 public:
  /// `whenBoosted` is called when the wheel has stopped. PlayerCache::lastHistory then includes the boost.
  void Setup(bool isOffered, WheelOfFortune& wheel, std::function<void()> whenBoosted);
  void OnFrame() override;
  void OnClick();
  void Preview() { SetResult(120, 2.5f); }
  void PreviewWaiting();

 private:
  void AnimateIcon();  // also enables the button
  void DisableExpiredOffer();
  void ShowTimeLeft(int seconds);
  void SetPending(bool isPending);
  /// `coin` is the amount that the boost has added.
  void SetResult(int coin, float boostFactor);

  Ref<Button> boostButton;
  Ref<SceneObject> factorObject, pendingCover, boostRewardCoinObject;
  Ref<Label> timeCountText, boostRewardCoinAmount, boostFactorAmount;
  Ref<Animator> iconAnimator;
  Ref<WheelOfFortune> wheelOfFortune;
  std::function<void()> onBoosted;
  int m_offerExpiresAt = 0;  // Unix time at which the offer expires; 0 if there is no offer
  COMPONENT(WinnerBoostButton, Component, boostButton, factorObject, pendingCover, boostRewardCoinObject,
            timeCountText, boostRewardCoinAmount, boostFactorAmount, iconAnimator, OnClick, Preview,
            PreviewWaiting)
};

/// Returns the coins of a duel including its boost, calculated from the coins that the boost has added.
int GetTotalFromAddedCoins(int addedCoins, float boostFactor);

}  // namespace Viza
