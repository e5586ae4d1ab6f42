#pragma once
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"

namespace Viza {

class WheelOfFortune;

/// Offers the winner of a duel to multiply its coins on a wheel, once in a while. Until then it counts down.
class WinnerBoostButton : public Component {
 public:
  void Setup(bool isOffered, WheelOfFortune& wheel);
  void OnClick();
  void Preview() { SetResult(120, 2.5f); }

 private:
  Routine CountDown(int nextTimestamp);
  void SetPending(bool isPending);
  /// `coin` is what the boost has added.
  void SetResult(int coin, float boostFactor);

  Ref<Button> boostButton;
  Ref<SceneObject> offer, factor, pendingCover, boostRewardCoinObject;
  Ref<Label> timeCountText, boostRewardCoinAmount, boostFactorAmount;
  Ref<WheelOfFortune> wheelOfFortune;
  RoutineHandle timerRoutine;
  COMPONENT(WinnerBoostButton, Component, boostButton, offer, factor, pendingCover, boostRewardCoinObject,
            timeCountText, boostRewardCoinAmount, boostFactorAmount, OnClick, Preview)
};

/// The coins of a duel with its boost, by what the boost has added.
int GetBoostedCoins(int addedCoins, float boostFactor);

}  // namespace Viza
