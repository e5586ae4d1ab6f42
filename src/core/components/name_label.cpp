#include "core/components/name_label.h"

#include <algorithm>

namespace Viza {

REGISTER_COMPONENT(NameLabel);

static constexpr float kSmallest = 18;

void NameLabel::OnCreated() { minFontSize = std::min(fontSize, kSmallest); }

/// Draws the name, shortened to fit. Replaces the text only while drawing, so that other code reads the full
/// name.
void NameLabel::Draw(Painter& painter) {
  if (m_whole != text || m_room != Object().Size()) Shorten();
  text = m_shown;
  Label::Draw(painter);
  text = m_whole;
}

void NameLabel::Shorten() {
  m_whole = text;
  m_room = Object().Size();
  for (std::string letters = text; Overflows() && !letters.empty(); text = letters + "…") {
    // Removes the continuation bytes of a UTF-8 character.
    while (letters.size() > 1 && (letters.back() & 0xC0) == 0x80) letters.pop_back();
    letters.pop_back();
  }
  m_shown = text;
}

}  // namespace Viza
