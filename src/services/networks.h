#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

struct sockaddr;

namespace Viza {

/// Where somebody speaks from: an IPv4 address, or the first half of an IPv6 address, for a home has all that
/// begin so.
///
/// Often it has 256 such halves, or 65,536. So what is counted for one is counted for the networks around it
/// as well: those may have more, but never as much as all that is in them.
using Network = std::uint64_t;

/// How many times the allowance of one they may have: the network itself, and the wider ones (/56 and /48).
inline constexpr std::array kAllowances{1, 2, 3};

/// So many of them stand around an address: an IPv4 address has only itself.
constexpr std::size_t CountAround(Network network) { return network >> 32 == 0 ? 1 : kAllowances.size(); }
/// The same number for all that are in it. Those of different widths aren't to be mixed.
constexpr Network Around(Network network, std::size_t width) { return network >> 8 * width; }

/// Of whoever calls. One that comes by IPv4 to a socket for both has his IPv4 address.
Network NetworkOf(const sockaddr& caller);
/// As a caller's address is told to the services.
std::string TextOf(Network network);
/// The same for such a text: itself, and the names of the networks around it.
std::vector<std::string> NetworksAround(const std::string& address);

/// For each caller, how many have come from the same network until then, himself included; of wider ones as
/// if they were smaller. Whoever has the greatest number is the first to go when places are rare.
std::vector<int> RanksOf(std::span<const Network> callers);

}  // namespace Viza
