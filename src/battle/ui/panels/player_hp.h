#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Shows a side's hit points as hearts. When a hit point is lost, a heart empties gradually.
class PlayerHP : public PlayerWidget {
 public:
  void OnDamaged();
  void OnFrame() override;

 private:
  Ref<Image> hpBar;
  Ref<Label> heartCount;
  Ref<Animator> animator;
  int prevHP = -1;
  COMPONENT(PlayerHP, PlayerWidget, hpBar, heartCount, animator)
};

}  // namespace Viza
