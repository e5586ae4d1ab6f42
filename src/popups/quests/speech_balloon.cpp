#include "popups/quests/speech_balloon.h"

namespace Viza {

REGISTER_COMPONENT(SpeechBalloon);

void SpeechBalloon::RequestSpeech(std::string lines, bool cutOff, float term) {
  if (m_typing.IsRunning() && !cutOff) return;
  Start(Type(std::move(lines), term), m_typing);
}

/// Shows the text character by character. The remaining text is invisible but already part of the layout, so
/// that no word jumps to another line.
Routine SpeechBalloon::Type(std::string lines, float term) {
  const auto isInsideLetter = [&](std::size_t at) {
    // A continuation byte in UTF-8
    return at < lines.size() && (static_cast<unsigned char>(lines[at]) & 0xC0) == 0x80;
  };
  for (std::size_t said = 0; said < lines.size();) {
    do ++said;
    while (isInsideLetter(said));
    priceText->text = lines.substr(0, said) + "<color=#00000000>" + lines.substr(said) + "</color>";
    co_await Seconds{term};
  }
  priceText->text = lines;
}

}  // namespace Viza
