#pragma once
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// What a duel has brought in coins, trophies and diamonds.
class RewardSet : public Component {
 public:
  /// Only what is more than nothing is shown.
  void Setup(int coins, int trophies, int diamonds);
  /// The coins have become more, and count up to it.
  void CountCoins(int coins);
  /// Figures that a bonus has raised stand out.
  void SetColor(bool hasCoinBonus, bool hasTrophyBonus);

 private:
  Ref<SceneObject> coin, trophy, diamond;
  Ref<Label> coinCount, trophyCount, diamondCount;
  Ref<Animator> coinAnimator;
  int m_coins = 0;
  COMPONENT(RewardSet, Component, coin, trophy, diamond, coinCount, trophyCount, diamondCount, coinAnimator)
};

}  // namespace Viza
