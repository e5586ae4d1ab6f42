#pragma once
#include <string>
#include <vector>

namespace Viza {

/// Returns the IPv4 addresses under which other machines reach a server that listens on all interfaces. If
/// cable and Wi-Fi are connected to the same network, all replies come from one of the two addresses. The
/// other is omitted, because games that connect to it would ignore these replies. Addresses for this
/// machine's own containers and virtual machines are omitted too.
std::vector<std::string> GetOwnAddresses();

}  // namespace Viza
