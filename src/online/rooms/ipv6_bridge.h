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

/// Carries the rooms' packets over IPv6, which their library doesn't know. To the library, each distant place
/// is an address of this machine itself, from 127.1.0.0 on.
class Ipv6Bridge {
 public:
  enum class End {
    Game,     // leads from 127.1.0.0, Port() to that place
    Services  // leads from everywhere to the same port of 127.0.0.1
  };
  /// Throws std::runtime_error when it cannot listen there.
  Ipv6Bridge(End end, const std::string& address, int port);
  /// Whatever the library has sent before still leaves.
  ~Ipv6Bridge();

  static constexpr char kFirstPlace[] = "127.1.0.0";
  int Port() const;
  /// The first half of the IPv6 address that stands behind a place; an IPv4 address stands for itself. Both
  /// come in the network's byte order, and go as numbers. Any thread may ask.
  std::uint64_t NetworkOf(std::uint32_t place) const;

 private:
  struct Place {
    sockaddr_in6 address{};
    in6_pktinfo own{};  // to which of this machine's addresses it speaks: answers leave from there
    bool isInUse = false;
  };
  void Run();
  void CarryIn();
  void CarryOut();
  int NumberOf(const sockaddr_in6& address);
  int Welcome(const sockaddr_in6& address);

  const End m_end;
  int m_distant = -1, m_near = -1, m_ending = -1;
  sockaddr_in m_library{};  // where it listens
  std::vector<Place> m_places;
  std::size_t m_next = 0;  // who goes first when they are all taken
  std::vector<std::atomic<std::uint64_t>> m_networks;
  std::map<std::array<std::uint8_t, 18>, int> m_numbers;  // of the places, by address and port
  std::thread m_thread;
};

}  // namespace Viza
