#pragma once
#include <optional>
#include <string_view>

#include "rules/language.h"

namespace Viza {

/// Makes a language the current one for all texts, for the labels' "@key" and for their fonts.
void ShowLanguage(VimoLanguage language);

/// The text of a key by its name; none when there is no such key.
std::optional<std::string_view> FindText(std::string_view key);

/// The language of a code such as "de" or "zh-cn".
std::optional<VimoLanguage> LanguageOfCode(std::string_view code);

}  // namespace Viza
