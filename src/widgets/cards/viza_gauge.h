#pragma once
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/ui/slider.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// Lets a gauge count up to its new value, starting `gained` below it.
struct GaugeAnimation {
  int gained = 0;
  float duration = 0.4f, delay = 0;  // in seconds
};

/// Shows the progress towards the next upgrade, for example how many cards a tower has. Once there are
/// enough, the gauge turns green and shows a rising arrow.
class VizaGauge : public Component {
 public:
  /// `count` is the number of the tower's cards that were ever collected.
  void SetGauge(Rarity rarity, int classLevel, int count, GaugeAnimation counting = {});
  /// Shows `value` of `maximum`. If `maximum` is 0, the gauge is always full.
  void SetGauge(int value, int maximum, GaugeAnimation counting = {});
  /// Shows an empty gauge with a dash, for something that the player doesn't own.
  void SetEmpty();
  /// Starts or stops the arrow, which should be stopped while its page isn't visible. It starts at a random
  /// position, so that the arrows of a page don't move in step.
  void SetAnimationEnabled(bool enabled);

  void Preview() { SetGauge(412, 800); }

 private:
  void Show(float value, int maximum);
  void ShowText(std::string_view text);

  Ref<Slider> normalBar, upgradeBar;
  Ref<Label> gaugeText;  // may be null
  Ref<SceneObject> upgradeIcon;
  Ref<Animator> animator;
  Tween m_countTween;
  COMPONENT(VizaGauge, Component, normalBar, upgradeBar, gaugeText, upgradeIcon, animator, Preview)
};

}  // namespace Viza
