#pragma once
#include <string>

#include "engine/draw/label.h"

namespace Viza {

/// A speech balloon whose text appears character by character.
class SpeechBalloon : public Component {
 public:
  /// `term` is the time between two characters, in seconds. If another text is still appearing, the new one
  /// is ignored unless `cutOff` is set.
  void RequestSpeech(std::string lines, bool cutOff, float term);

 private:
  Routine Type(std::string lines, float term);

  Ref<Label> priceText;
  RoutineHandle m_typing;
  COMPONENT(SpeechBalloon, Component, priceText)
};

}  // namespace Viza
