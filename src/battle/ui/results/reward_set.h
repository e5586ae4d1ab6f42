#pragma once
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Shows the coins, trophies and diamonds that a duel has brought.
class RewardSet : public Component {
 public:
  /// Shows the amounts that are above 0.
  void Setup(int coins, int trophies, int diamonds);
  /// Counts up to a larger number of coins.
  void AnimateCoins(int coins);
  /// Highlights the numbers that a bonus has increased.
  void SetColor(bool hasCoinBonus, bool hasTrophyBonus);

 private:
  Ref<SceneObject> coin, trophy, diamond;
  Ref<Label> coinCount, trophyCount, diamondCount;
  Ref<Animator> coinAnimator;
  int m_coins = 0;
  COMPONENT(RewardSet, Component, coin, trophy, diamond, coinCount, trophyCount, diamondCount, coinAnimator)
};

}  // namespace Viza
