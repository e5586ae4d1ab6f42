#pragma once
#include <string>
#include <vector>

namespace Viza {

/// The addresses by which other machines reach services that listen everywhere. Where cable and Wi-Fi lead
/// into the same network, all answers leave by one of them, and games would not know the other.
std::vector<std::string> OwnAddresses();

}  // namespace Viza
