#pragma once
#include <string>

#include "engine/draw/label.h"

namespace Viza {

/// Something said letter by letter.
class SpeechBalloon : public Component {
 public:
  /// `term`: the seconds between two letters. While something is being said, new lines are dropped unless
  /// they may cut it off.
  void RequestSpeech(std::string lines, bool cutOff, float term);

 private:
  Routine Type(std::string lines, float term);

  Ref<Label> priceText;
  RoutineHandle m_typing;
  COMPONENT(SpeechBalloon, Component, priceText)
};

}  // namespace Viza
