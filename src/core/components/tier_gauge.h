#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/ui/slider.h"

namespace Viza {

/// Shows the progress of a count towards the next goal. ToggleMode switches to a second number. If `next` is
/// below 1, there is no goal and the bar is full.
class TierGauge : public Component {
 public:
  void SetGauge(int current, int next, int refValue);
  /// Animates both numbers from their old to their new values.
  void SetGaugeAnimated(int from, int to, int next, int refValue, float delay, std::function<void()> onDone);
  void ToggleMode();

  void Preview() { SetGauge(1'284, 1'300, -16); }

 private:
  void Show(float current, int next, int refValue);

  Ref<Slider> gauge;
  Ref<Label> gaugeText, gaugeRefText;
  Tween m_tween;
  COMPONENT(TierGauge, Component, gauge, gaugeText, gaugeRefText, ToggleMode, Preview)
};

}  // namespace Viza
