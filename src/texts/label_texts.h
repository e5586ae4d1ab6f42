#pragma once
#include <optional>
#include <string_view>

#include "rules/language.h"

namespace Viza {

/// Sets the current language of all texts, of the "@key" references in labels, and of the fonts.
void ApplyLanguage(VimoLanguage language);

/// Returns the text whose key has this name, or nullopt if there is no such key.
std::optional<std::string_view> FindText(std::string_view key);

/// Returns the language with this LanguageInfo::code, such as "de" or "zh-cn".
std::optional<VimoLanguage> LanguageOfCode(std::string_view code);

}  // namespace Viza
