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
}  // namespace Texts

}  // namespace Viza
