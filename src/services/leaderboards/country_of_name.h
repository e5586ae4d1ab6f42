#pragma once
#include <string_view>

namespace Viza {

/// Chooses a country code by the characters of the name. The same name always gets the same country.
std::string_view ChooseCountry(std::string_view name);

}  // namespace Viza
