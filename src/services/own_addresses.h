#pragma once
#include <string>
#include <vector>

namespace Viza {

/// The IPv4 addresses under which other machines reach a server that listens on all interfaces. If cable and
/// Wi-Fi are connected to the same network, all replies come from the address of one of them. Only that
/// address is included, because games that use the other would ignore the replies.
std::vector<std::string> OwnAddresses();

}  // namespace Viza
