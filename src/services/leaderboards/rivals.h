#pragma once
#include <string_view>

namespace Viza {

/// Returns the code of a country that fits the name of an invented rival. A name always gets the same
/// country.
std::string_view CountryOf(std::string_view name);

}  // namespace Viza
