#pragma once
#include <netinet/in.h>

#include <array>
#include <atomic>
#include <cstdint>
#include <map>
#include <string>
#include <thread>
#include <vector>

namespace Viza {

/// Carries the packets of the room service over IPv6, which the network library doesn't support. For the
/// library, each remote address is replaced by a local one, from 127.1.0.0 on. A mapping assigns them to each
/// other.
class Ipv6Bridge {
 public:
  enum class Side {
    Game,   // forwards packets for port LocalPort() of 127.1.0.0 to the server
    Server  // forwards packets of all clients to 127.0.0.1, to the port given to the constructor
  };
  /// Throws std::runtime_error if the address is invalid or a socket can't be opened.
  Ipv6Bridge(Side side, const std::string& address, int port);
  /// First forwards the packets that the library has already sent.
  ~Ipv6Bridge();

  static constexpr char kFirstMappedAddress[] = "127.1.0.0";
  int LocalPort() const;
  /// Returns the first 48 bits of the IPv6 address that is mapped to a local address. For any other IPv4
  /// address, returns that address. `localAddress` is in network byte order, the result in host byte order.
  /// Thread-safe.
  std::uint64_t RemoteNetworkOf(std::uint32_t localAddress) const;

 private:
  struct Mapping {
    sockaddr_in6 address{};
    // This machine's address to which the other end sends. Replies must come from it.
    in6_pktinfo ownAddress{};
    bool wasRecentlyUsed = false;
  };
  void Run();
  void ForwardFromRemote();
  void ForwardToRemote();
  int FindOrAddMapping(const sockaddr_in6& address);
  int AddMapping(const sockaddr_in6& address);

  const Side m_side;
  int m_remoteSocket = -1, m_localSocket = -1, m_stopEvent = -1;
  sockaddr_in m_libraryAddress{};  // the address at which the library listens
  std::vector<Mapping> m_mappings;
  std::size_t m_nextMappingToReuse = 0;  // the next mapping to check for reuse when all are in use
  std::vector<std::atomic<std::uint64_t>> m_remoteNetworks;
  /// Indexes in `m_mappings`, by remote address and port.
  std::map<std::array<std::uint8_t, 18>, int> m_mappingIndexes;
  std::thread m_thread;
};

}  // namespace Viza
