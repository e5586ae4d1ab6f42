#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/ui/slider.h"

namespace Viza {

/// How far a count has come towards the next goal. A second number, which counts along with it, can take the
/// place of the first. Without a goal, below 1, the bar is full.
class TierGauge : public Component {
 public:
  void SetGauge(int current, int next, int refValue);
  /// Both numbers count up, or down, to their new values.
  void SetGaugeAnimated(int from, int to, int next, int refValue, float delay, std::function<void()> onDone);
  void ToggleMode();

  void Preview() { SetGauge(1'284, 1'300, -16); }

 private:
  void Show(float current, int next, int refValue);

  Ref<Slider> gauge;
  Ref<Label> gaugeText, gaugeRefText;
  Tween m_counting;
  COMPONENT(TierGauge, Component, gauge, gaugeText, gaugeRefText, ToggleMode, Preview)
};

}  // namespace Viza
