#include "popups/quests/speech_balloon.h"

namespace Viza {

REGISTER_COMPONENT(SpeechBalloon);

void SpeechBalloon::RequestSpeech(std::string lines, bool interrupts, float secondsPerCharacter) {
  if (m_typingRoutine.IsRunning() && !interrupts) return;
  StartRoutine(TypeText(std::move(lines), secondsPerCharacter), m_typingRoutine);
}

/// Shows the text character by character. The remaining text is invisible but already part of the layout, so
/// that no word jumps to another line.
Routine SpeechBalloon::TypeText(std::string lines, float secondsPerCharacter) {
  const auto isInsideCharacter = [&](std::size_t at) {
    // A continuation byte in UTF-8
    return at < lines.size() && (static_cast<unsigned char>(lines[at]) & 0xC0) == 0x80;
  };
  for (std::size_t shownBytes = 0; shownBytes < lines.size();) {
    do ++shownBytes;
    while (isInsideCharacter(shownBytes));
    priceText->text =
        lines.substr(0, shownBytes) + "<color=#00000000>" + lines.substr(shownBytes) + "</color>";
    co_await Seconds{secondsPerCharacter};
  }
  priceText->text = lines;
}

}  // namespace Viza
