#pragma once
#include <string>
#include <vector>

namespace Viza {

/// The addresses under which other machines reach a server that listens on all interfaces. If cable and Wi-Fi
/// are connected to the same network, all replies leave through one of them. Only that address is included,
/// because games ignore replies from the other.
std::vector<std::string> OwnAddresses();

}  // namespace Viza
