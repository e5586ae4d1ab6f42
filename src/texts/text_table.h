#pragma once

#include <array>
#include <string_view>

#include "rules/language.h"
#include "texts/text_key.h"

namespace Viza {

/// The texts of one language, indexed by TextKey.
struct TextTable : std::array<std::string_view, kTextKeyCount> {};

extern const TextTable kEnglishTexts;

/// Returns the table of a language, or the English one if the language has none.
const TextTable& TextTableOf(VimoLanguage language);

namespace Texts {
/// Sets the current language of all texts.
void SelectTable(VimoLanguage language);
/// Returns whether SelectTable was called. Until then, the texts are in English.
bool IsTableSelected();

/// Uses another language for all texts until the end of the scope. For example, the server writes a web page
/// in the language of its reader.
class LanguageScope {
 public:
  explicit LanguageScope(VimoLanguage language);
  ~LanguageScope();
  LanguageScope(const LanguageScope&) = delete;
  LanguageScope& operator=(const LanguageScope&) = delete;

 private:
  const TextTable* m_previousTable;
};
}  // namespace Texts

}  // namespace Viza
