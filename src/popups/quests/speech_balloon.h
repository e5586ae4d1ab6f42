#pragma once
#include <string>

#include "engine/draw/label.h"

namespace Viza {

/// A speech balloon whose text appears character by character.
class SpeechBalloon : public Component {
 public:
  /// If another text is still appearing, the new one is ignored unless `interrupts` is set.
  void RequestSpeech(std::string lines, bool interrupts, float secondsPerCharacter);

 private:
  Routine TypeText(std::string lines, float secondsPerCharacter);

  Ref<Label> priceText;  // the text in the balloon
  RoutineHandle m_typingRoutine;
  COMPONENT(SpeechBalloon, Component, priceText)
};

}  // namespace Viza
