#pragma once

#include <array>
#include <string_view>

#include "texts/text_key.h"

namespace Viza {

/// The texts of one language, one for each key.
using TextTable = std::array<std::string_view, kTextKeyCount>;

extern const TextTable kEnglishTexts;

}  // namespace Viza
