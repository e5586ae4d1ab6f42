#include "engine/draw/text_source.h"

#include "engine/world.h"

namespace Engine {

static PerWorld<TextSource> s_textSource;

void SetTextSource(TextSource source) { s_textSource = std::move(source); }
const std::string& Language() { return s_textSource->language; }

LabelText LabelText::FromKey(std::string_view key) {
  LabelText text{key};
  text.m_isKey = true;
  return text;
}

LabelText LabelText::FromText(std::string_view text) {
  return text.starts_with('@') ? FromKey(text.substr(1)) : LabelText(text);
}

std::string LabelText::GetDisplayedText() const {
  return m_isKey && s_textSource->findText ? s_textSource->findText(m_text) : m_text;
}

}  // namespace Engine
