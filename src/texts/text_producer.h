#pragma once
#include <string_view>

namespace Viza::Texts {

/// A function that returns a text in the current language.
using Producer = std::string_view (*)();

}  // namespace Viza::Texts
