#pragma once
#include <string_view>

namespace Viza {

/// Returns the code of a country where the characters of the name are used. The same name always gets the
/// same country.
std::string_view CountryOf(std::string_view name);

}  // namespace Viza
