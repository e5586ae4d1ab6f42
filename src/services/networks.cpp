#include "services/networks.h"

#include <arpa/inet.h>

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

std::string DescribeNetwork(NetworkId network) {
  char text[INET6_ADDRSTRLEN] = "";
  if (network != 0 && network <= 0xffff'ffff) {
    const in_addr address{htonl(static_cast<std::uint32_t>(network))};
    return inet_ntop(AF_INET, &address, text, sizeof text);
  }
  in6_addr address{};
  for (int i = 5; i >= 0; --i, network >>= 8) address.s6_addr[i] = static_cast<std::uint8_t>(network);
  return inet_ntop(AF_INET6, &address, text, sizeof text) + std::string("/48");
}

std::vector<int> GetRanksInNetworks(std::span<const NetworkId> callers) {
  std::unordered_map<NetworkId, int> counts;
  std::vector<int> ranks;
  for (const NetworkId network : callers) ranks.push_back(++counts[network]);
  return ranks;
}

}  // namespace Viza
