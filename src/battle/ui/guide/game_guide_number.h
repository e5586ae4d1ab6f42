#pragma once
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Shows a side's `MonsterKillCount`. A new number pushes the old one away.
class GameGuideNumber : public Component {
 public:
  void UpdateNumber(int newNumber);
  int Number() const { return number; }

  // ---- Called by the animation
  void refreshOld();
  void refreshNew();

 private:
  Ref<Label> oldLabel, newLabel;
  Ref<Animator> animator;
  int prev = 0, number = 0;
  COMPONENT(GameGuideNumber, Component, oldLabel, newLabel, animator, refreshOld, refreshNew)
};

}  // namespace Viza
