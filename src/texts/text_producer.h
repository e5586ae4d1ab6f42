#pragma once
#include <string_view>

namespace Viza::Texts {

/// A function that returns a text in the language that is current when it is called.
using Producer = std::string_view (*)();

}  // namespace Viza::Texts
