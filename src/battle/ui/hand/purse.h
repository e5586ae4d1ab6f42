#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Shows the player's summon points. Bumps with each gain, and shakes if the player can't pay for something.
class Purse : public PlayerWidget {
 public:
  void ShakeForLackOfPoints() { animator->SetTrigger("Lack"); }
  void OnFrame() override;

 private:
  Ref<Label> amount;
  Ref<Animator> animator;
  int m_shownSP = -1;
  COMPONENT(Purse, PlayerWidget, amount, animator)
};

}  // namespace Viza
