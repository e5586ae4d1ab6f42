#pragma once
#include "battle/ui/boost/wheel_of_fortune.h"
#include "engine/draw/label.h"

namespace Viza {

/// Spins the wheel without a reward: one press starts it, the next one stops it. For developers' scenes and
/// previews.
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
