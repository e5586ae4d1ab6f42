#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"

namespace Viza {

class WheelOfFortune;

/// Offers the winner of a duel to multiply its coins on a wheel, once in a while. Until then it counts down.
class WinnerBoostButton : public Component {
 public:
  /// `whenBoosted` is called once the wheel has stopped; the last game then has its new coins.
  void Setup(bool isOffered, WheelOfFortune& wheel, std::function<void()> whenBoosted);
  void OnFrame() override;
  void OnClick();
  void Preview() { SetResult(120, 2.5f); }
  void PreviewWaiting();

 private:
  void AnimateIcon();
  void Withdraw();
  void ShowTimeLeft(int seconds);
  void SetPending(bool isPending);
  /// `coin` is what the boost has added.
  void SetResult(int coin, float boostFactor);

  Ref<Button> boostButton;
  Ref<SceneObject> factor, pendingCover, boostRewardCoinObject;
  Ref<Label> timeCountText, boostRewardCoinAmount, boostFactorAmount;
  Ref<Animator> iconAnimator;
  Ref<WheelOfFortune> wheelOfFortune;
  std::function<void()> onBoosted;
  int m_endsAt = 0;  // 0: it isn't offered any more
  COMPONENT(WinnerBoostButton, Component, boostButton, factor, pendingCover, boostRewardCoinObject,
            timeCountText, boostRewardCoinAmount, boostFactorAmount, iconAnimator, OnClick, Preview,
            PreviewWaiting)
};

/// The coins of a duel with its boost, by what the boost has added.
int GetBoostedCoins(int addedCoins, float boostFactor);

}  // namespace Viza
