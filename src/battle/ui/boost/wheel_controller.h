#pragma once
#include "battle/ui/boost/wheel_of_fortune.h"
#include "engine/draw/label.h"

namespace Viza {

/// Turns the wheel for its own sake: a press begins, another stops it. For developers' scenes and pictures.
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
