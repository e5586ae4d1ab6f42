#include "core/components/name_label.h"

#include <algorithm>

namespace Viza {

REGISTER_COMPONENT(NameLabel);

static constexpr float kMinFontSize = 18;

void NameLabel::OnCreated() { minFontSize = std::min(fontSize, kMinFontSize); }

/// Draws the name, shortened to fit. Replaces the text only while drawing, so that other code reads the full
/// name.
void NameLabel::Draw(Painter& painter) {
  if (m_fullText != text || m_fittedSize != Object().Size()) Shorten();
  text = m_shortenedText;
  Label::Draw(painter);
  text = m_fullText;
}

void NameLabel::Shorten() {
  m_fullText = text;
  m_fittedSize = Object().Size();
  for (std::string letters = text; Overflows() && !letters.empty(); text = letters + "…") {
    // Removes the continuation bytes of a UTF-8 character.
    while (letters.size() > 1 && (letters.back() & 0xC0) == 0x80) letters.pop_back();
    letters.pop_back();
  }
  m_shortenedText = text;
}

}  // namespace Viza
