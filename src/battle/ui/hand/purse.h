#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// The summon points that the player can spend. It bumps with each gain, and shakes when they do not suffice.
class Purse : public SideWidget {
 public:
  void ShowLack() { animator->SetTrigger("Lack"); }
  void OnFrame() override;

 private:
  Ref<Label> amount;
  Ref<Animator> animator;
  int m_shown = -1;
  COMPONENT(Purse, SideWidget, amount, animator)
};

}  // namespace Viza
