#pragma once

#include <array>
#include <string_view>

#include "rules/language.h"
#include "texts/text_key.h"

namespace Viza {

/// The texts of one language, one for each key.
struct TextTable : std::array<std::string_view, kTextKeyCount> {};

extern const TextTable kEnglishTexts;

/// The table of a language; English for a value without one.
const TextTable& TextTableOf(VimoLanguage language);

namespace Texts {
/// Makes a language the current one for all texts.
void Install(VimoLanguage language);
/// Whether a language was chosen yet; until then the texts are English.
bool IsInstalled();
}  // namespace Texts

}  // namespace Viza
