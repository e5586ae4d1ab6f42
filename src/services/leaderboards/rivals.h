#pragma once
#include <string_view>

namespace Viza {

/// The flag code of a country from which an invented rival could come, judging by the name. A name always
/// gets the same country.
std::string_view CountryOf(std::string_view name);

}  // namespace Viza
