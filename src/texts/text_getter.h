#pragma once
#include <string_view>

namespace Viza::Texts {

/// A function that returns a text in the current language.
using TextGetter = std::string_view (*)();

}  // namespace Viza::Texts
