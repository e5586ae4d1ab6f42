#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

struct sockaddr;

namespace Viza {

/// The origin of a connection: an IPv4 address, or the first 48 bits of an IPv6 address. A home can use
/// thousands of IPv6 networks, but they all share these bits. Neighbours may share them too, like the players
/// behind one IPv4 address.
using NetworkId = std::uint64_t;

/// Returns the NetworkId of a socket's address. If the client has connected to an IPv6 socket by IPv4, this
/// is its IPv4 address.
NetworkId GetNetworkId(const sockaddr& caller);
/// Returns the usual notation, such as 192.0.2.1 or 2001:db8:1::/48.
std::string DescribeNetwork(NetworkId network);

/// Ranks the callers: the first one of a network gets 1, the second one 2 and so on. When places run short,
/// the ranks decide which callers may stay connected.
std::vector<int> GetRanksInNetworks(std::span<const NetworkId> callers);

}  // namespace Viza
