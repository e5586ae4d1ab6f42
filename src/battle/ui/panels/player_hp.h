#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/image.h"
#include "engine/motion/animator.h"

namespace Viza {

/// A side's hit points: hearts that drain, and jolt when one is lost.
class PlayerHP : public SideWidget {
 public:
  void OnDamaged() { animator->SetTrigger("Damaged"); }
  void OnFrame() override;

 private:
  Ref<Image> hpBar;
  Ref<Animator> animator;
  COMPONENT(PlayerHP, SideWidget, hpBar, animator)
};

}  // namespace Viza
