#pragma once
#include "battle/ui/wheel/wheel_of_fortune.h"
#include "engine/draw/label.h"

namespace Viza {

/// Spins the wheel without a reward, in a developers' scene. A press while it spins makes it slow down.
class WheelController : public Component {
 public:
  static const std::vector<float> multiFactors;
  void OnStarted() override;
  void OnClick();

 private:
  Ref<WheelOfFortune> wheelOfFortune;
  Ref<Label> spinText;
  COMPONENT(WheelController, Component, wheelOfFortune, spinText, OnClick)
};

}  // namespace Viza
