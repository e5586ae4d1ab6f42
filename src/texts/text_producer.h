#pragma once
#include <string_view>

namespace Viza::Texts {

/// Reads its text when it is called, so it follows the language.
using Producer = std::string_view (*)();

}  // namespace Viza::Texts
