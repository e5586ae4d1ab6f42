#include "services/networks.h"

#include <arpa/inet.h>
#include <netinet/in.h>

#include <algorithm>
#include <unordered_map>

namespace Viza {

static NetworkId GetIpv6Prefix(const in6_addr& address) {
  NetworkId network = 0;
  for (int i = 0; i < 8; ++i) network = network << 8 | address.s6_addr[i];
  return network;
}

NetworkId GetNetworkId(const sockaddr& caller) {
  if (caller.sa_family == AF_INET) return ntohl(reinterpret_cast<const sockaddr_in&>(caller).sin_addr.s_addr);
  const in6_addr& address = reinterpret_cast<const sockaddr_in6&>(caller).sin6_addr;
  if (!IN6_IS_ADDR_V4MAPPED(&address)) return GetIpv6Prefix(address);
  return NetworkId{address.s6_addr[12]} << 24 | address.s6_addr[13] << 16 | address.s6_addr[14] << 8 |
         address.s6_addr[15];
}

std::string ToAddressText(NetworkId network) {
  char text[INET6_ADDRSTRLEN] = "";
  if (network != 0 && CountNetworkLevels(network) == 1) {
    const in_addr address{htonl(static_cast<std::uint32_t>(network))};
    return inet_ntop(AF_INET, &address, text, sizeof text);
  }
  in6_addr address{};
  for (int i = 0; i < 8; ++i) address.s6_addr[i] = static_cast<std::uint8_t>(network >> 8 * (7 - i));
  return inet_ntop(AF_INET6, &address, text, sizeof text);
}

std::vector<std::string> GetEnclosingNetworks(const std::string& address) {
  std::vector<std::string> names{address};
  in6_addr parsed;
  if (address.find(':') == address.npos || inet_pton(AF_INET6, address.c_str(), &parsed) != 1) return names;
  const NetworkId network = GetIpv6Prefix(parsed);
  for (std::size_t width = 1; width < CountNetworkLevels(network); ++width)
    names.push_back(std::to_string(GetNetworkPrefix(network, width)));
  return names;
}

std::vector<int> GetRanksInNetworks(std::span<const NetworkId> callers) {
  std::array<std::unordered_map<NetworkId, int>, kNetworkLimitFactors.size()> counts;
  std::vector<int> ranks(callers.size());
  for (std::size_t i = 0; i < callers.size(); ++i)
    for (std::size_t width = 0; width < CountNetworkLevels(callers[i]); ++width) {
      const int allowance = kNetworkLimitFactors[width],
                count = ++counts[width][GetNetworkPrefix(callers[i], width)];
      ranks[i] = std::max(ranks[i], (count + allowance - 1) / allowance);
    }
  return ranks;
}

}  // namespace Viza
