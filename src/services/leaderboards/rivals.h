#pragma once
#include <string_view>

namespace Viza {

/// A country in which an invented rival may have got his name, as the code of its flag: the same one on each
/// board.
std::string_view CountryOf(std::string_view name);

}  // namespace Viza
