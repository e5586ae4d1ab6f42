#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

struct sockaddr;

namespace Viza {

/// The origin of a connection: an IPv4 address, or the first half of an IPv6 address. The devices in a home
/// usually share that half. But many homes can use 256 or 65,536 different first halves, so limits also apply
/// to the wider networks around a NetworkId. A wider network may use only two or three times as much as a
/// single NetworkId.
using NetworkId = std::uint64_t;

/// By how much the allowance of a NetworkId is multiplied: for itself, and for the wider networks (/56 and
/// /48).
inline constexpr std::array kNetworkLimitFactors{1, 2, 3};

/// Returns how many entries of `kNetworkLimitFactors` apply to an address: only the first for IPv4.
constexpr std::size_t CountNetworkLevels(NetworkId network) {
  return network >> 32 == 0 ? 1 : kNetworkLimitFactors.size();
}
/// Returns the network around an address, as an integer. `width` is an index of `kNetworkLimitFactors`. Only
/// compare results of the same width.
constexpr NetworkId GetNetworkPrefix(NetworkId network, std::size_t width) { return network >> 8 * width; }
/// Returns the widest of these networks.
constexpr NetworkId GetWidestNetwork(NetworkId network) {
  return GetNetworkPrefix(network, CountNetworkLevels(network) - 1);
}

/// Returns the NetworkId of a socket's address. If the client has connected to an IPv6 socket by IPv4, this
/// is its IPv4 address.
NetworkId GetNetworkId(const sockaddr& caller);
/// The text form, as in `ServiceRequest::callerNetworkId`.
std::string ToAddressText(NetworkId network);
/// Returns `address` itself and the names of the wider networks around it.
std::vector<std::string> GetEnclosingNetworks(const std::string& address);

/// Ranks the callers: the first one of a network gets 1, the second one 2 and so on. In the wider networks,
/// the rank only increases with every second or third caller, as in `kNetworkLimitFactors`. Each caller gets
/// the highest of its ranks. When places run short, the ranks decide which callers may stay connected.
std::vector<int> GetRanksInNetworks(std::span<const NetworkId> callers);

}  // namespace Viza
