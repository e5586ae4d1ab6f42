#include "services/networks.h"

#include <netinet/in.h>

#include <unordered_map>

namespace Viza {

NetworkId GetNetworkId(const sockaddr& caller) {
  if (caller.sa_family == AF_INET) return ntohl(reinterpret_cast<const sockaddr_in&>(caller).sin_addr.s_addr);
  const in6_addr& address = reinterpret_cast<const sockaddr_in6&>(caller).sin6_addr;
  const bool isIpv4 = IN6_IS_ADDR_V4MAPPED(&address);
  NetworkId network = 0;
  for (int i = isIpv4 ? 12 : 0; i < (isIpv4 ? 16 : 6); ++i) network = network << 8 | address.s6_addr[i];
  return network;
}

std::vector<int> GetRanksInNetworks(std::span<const NetworkId> callers) {
  std::unordered_map<NetworkId, int> counts;
  std::vector<int> ranks;
  for (const NetworkId network : callers) ranks.push_back(++counts[network]);
  return ranks;
}

}  // namespace Viza
