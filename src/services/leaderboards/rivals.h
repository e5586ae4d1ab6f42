#pragma once
#include <string_view>

namespace Viza {

class Chance;

/// A country in which an invented rival may have got his name, as the code of its flag.
std::string_view DrawCountry(Chance& chance, std::string_view name);

}  // namespace Viza
