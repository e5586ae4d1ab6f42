#include "services/own_addresses.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <memory>
#include <system_error>

namespace Viza {

/// Whether this machine uses the address when it sends to neighbours in the same network. Sends nothing.
static bool IsUsedAsSource(const sockaddr_in& own) {
  sockaddr_in neighbour = own, from{};
  neighbour.sin_addr.s_addr ^= htonl(1);
  neighbour.sin_port = htons(1);
  socklen_t size = sizeof from;
  const int socket = ::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0), yes = 1;
  // The neighbour's address may be the broadcast address.
  setsockopt(socket, SOL_SOCKET, SO_BROADCAST, &yes, sizeof yes);
  const bool hasSource = connect(socket, reinterpret_cast<sockaddr*>(&neighbour), sizeof neighbour) == 0 &&
                         getsockname(socket, reinterpret_cast<sockaddr*>(&from), &size) == 0;
  close(socket);
  return hasSource && from.sin_addr.s_addr == own.sin_addr.s_addr;
}

/// Whether a network interface is a bridge that only connects virtual machines or containers of this machine,
/// such as Docker's. Other machines don't reach its address.
static bool IsInternalBridge(const std::string& name) {
  const std::filesystem::path interfaces = "/sys/class/net";
  std::error_code error;  // if something can't be read, the interface counts as no such bridge
  std::filesystem::directory_iterator bridgePorts(interfaces / name / "brif", error);
  if (error) return false;
  return std::none_of(begin(bridgePorts), end(bridgePorts), [&](const auto& port) {
    const std::filesystem::path folder = interfaces / port.path().filename();
    if (std::filesystem::exists(folder / "device", error)) return true;  // hardware
    // VLANs and bonds have links to the interfaces that they use.
    const std::filesystem::directory_iterator files(folder, error);
    return std::any_of(begin(files), end(files), [](const auto& file) {
      return file.path().filename().string().starts_with("lower_");
    });
  });
}

std::vector<std::string> GetOwnAddresses() {
  ifaddrs* first = nullptr;
  if (getifaddrs(&first) != 0) return {};
  const std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> all(first, freeifaddrs);
  std::vector<std::string> addresses;
  for (const ifaddrs* one = first; one; one = one->ifa_next) {
    const bool isInUse = (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
    if (!isInUse || !one->ifa_addr || one->ifa_addr->sa_family != AF_INET || IsInternalBridge(one->ifa_name))
      continue;
    const auto& address = *reinterpret_cast<const sockaddr_in*>(one->ifa_addr);
    char text[INET_ADDRSTRLEN] = "";
    inet_ntop(AF_INET, &address.sin_addr, text, sizeof text);
    if (IsUsedAsSource(address)) addresses.emplace_back(text);
  }
  return addresses;
}

}  // namespace Viza
