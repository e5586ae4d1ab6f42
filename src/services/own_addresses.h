#pragma once
#include <string>
#include <vector>

namespace Viza {

/// Returns the IPv4 addresses under which other machines reach a server that listens on all interfaces. If
/// cable and Wi-Fi are connected to the same network, only the address that sends the replies is included.
/// Games that use the other address would ignore these replies.
std::vector<std::string> OwnAddresses();

}  // namespace Viza
