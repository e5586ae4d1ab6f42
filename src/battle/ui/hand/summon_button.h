#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"

namespace Viza {

/// Summons a die. Pulses if the player could summon one but doesn't.
class SummonButton : public PlayerWidget {
 public:
  void OnClick();
  void OnPressedWhileDisabled();
  void Highlight() { animator->Play("Help"); }
  void OnFrame() override;

 private:
  void RestartHighlightDelay();
  /// Plays the animation `next` if `current` is playing.
  void Transit(std::string_view current, std::string_view next);

  Ref<Button> button;
  Ref<Label> cost;
  Ref<Animator> animator;
  double highlightTime = 0;  // game time at which the button next checks whether to pulse
  int m_shownCost = -1;
  COMPONENT(SummonButton, PlayerWidget, button, cost, animator, OnClick, OnPressedWhileDisabled)
};

}  // namespace Viza
