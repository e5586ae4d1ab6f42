#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/using_engine.h"

namespace Engine {

/// Provides the texts and the language of a world's labels. `findText` returns the text of a key. `language`
/// is "en", "ko" or "zh-cn", for example, and determines the fonts.
struct TextSource {
  std::function<std::string(std::string_view key)> findText;
  std::string language = "en";
};
void SetTextSource(TextSource source);
const std::string& Language();

/// The text of a label: plain text, or a key whose text is looked up each time the label is drawn.
///
/// Templates write a key as "@key". Strings that code assigns are plain text, as they may come from players.
class LabelText {
 public:
  LabelText() = default;
  explicit(false) LabelText(std::string text) : m_text(std::move(text)) {}
  explicit(false) LabelText(std::string_view text) : m_text(text) {}
  explicit(false) LabelText(const char* text) : m_text(text) {}
  static LabelText FromKey(std::string_view key);
  static LabelText FromText(std::string_view text);  // for texts of templates: "@key" becomes a key

  std::string GetDisplayedText() const;
  operator const std::string&() const { return m_text; }  // the text itself, or the key
  bool IsKey() const { return m_isKey; }
  friend bool operator==(const LabelText&, const LabelText&) = default;
  template <class T>
  requires std::is_convertible_v<const T&, std::string_view>
  friend bool operator==(const LabelText& a, const T& b) {
    return a.m_text == std::string_view(b);
  }

 private:
  std::string m_text;
  bool m_isKey = false;
};

}  // namespace Engine
