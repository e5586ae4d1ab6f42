#pragma once
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/ui/slider.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// Lets a gauge count its cards from what they were before some were gained.
struct GaugeCounting {
  int gained = 0;
  float duration = 0.4f, delay = 0;  // seconds
};

/// How many cards a tower has towards its next upgrade. When they suffice, it turns green and an arrow rises.
class VizaGauge : public Component {
 public:
  /// Of a tower with so many cards ever collected.
  void SetGauge(Rarity rarity, int classLevel, int count, GaugeCounting counting = {});
  /// Of anything that fills up: with a maximum of 0 it is full for ever.
  void SetGauge(int value, int maximum, GaugeCounting counting = {});
  /// For what is not owned.
  void SetEmpty();
  /// Lets the arrow rest while nobody sees the page. Those of a page don't rise in step.
  void SetAnimationEnabled(bool enabled);

  void Preview() { SetGauge(412, 800); }

 private:
  void Show(float value, int maximum);
  void ShowText(std::string_view text);

  Ref<Slider> normalBar, upgradeBar;
  Ref<Label> gaugeText;  // may be absent
  Ref<SceneObject> upgradeIcon;
  Ref<Animator> animator;
  Tween m_counting;
  COMPONENT(VizaGauge, Component, normalBar, upgradeBar, gaugeText, upgradeIcon, animator, Preview)
};

}  // namespace Viza
