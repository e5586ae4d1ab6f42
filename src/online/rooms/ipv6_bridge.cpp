#include "online/rooms/ipv6_bridge.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>
#include <utility>

namespace Viza {

static constexpr std::uint32_t kFirstLocalAddressNumber = 0x7F'01'00'00;  // kFirstMappedAddress as a number
static constexpr std::size_t kMaxMappings = 1 << 16;

/// A packet that this machine receives or sends. `ownAddress` is this machine's address.
template <class Address, class Own>
struct Packet {
  static constexpr bool isIpv6 = std::is_same_v<Own, in6_pktinfo>;

  bool Receive(int socket) {
    msghdr message = MakeHeader(sizeof bytes);
    const ssize_t received = recvmsg(socket, &message, MSG_DONTWAIT | MSG_TRUNC);
    const cmsghdr* part = received < 0 ? nullptr : CMSG_FIRSTHDR(&message);
    if (part) std::memcpy(&ownAddress, CMSG_DATA(part), sizeof ownAddress);
    size = part && received <= static_cast<ssize_t>(sizeof bytes) ? static_cast<std::size_t>(received) : 0;
    return received >= 0;
  }
  void Send(int socket) {
    msghdr message = MakeHeader(size);
    cmsghdr* part = CMSG_FIRSTHDR(&message);
    part->cmsg_level = isIpv6 ? IPPROTO_IPV6 : IPPROTO_IP;
    part->cmsg_type = isIpv6 ? IPV6_PKTINFO : IP_PKTINFO;
    part->cmsg_len = CMSG_LEN(sizeof ownAddress);
    std::memcpy(CMSG_DATA(part), &ownAddress, sizeof ownAddress);
    // Errors are ignored, because the network library handles lost packets
    sendmsg(socket, &message, MSG_DONTWAIT);
  }
  msghdr MakeHeader(std::size_t length) {
    buffer = {bytes, length};
    return {&address, sizeof address, &buffer, 1, control, sizeof control, 0};
  }

  Address address{};  // address of the sender or the receiver
  Own ownAddress{};
  char bytes[4'096];
  std::size_t size = 0;
  iovec buffer{};
  alignas(cmsghdr) char control[CMSG_SPACE(sizeof(Own))] = {};
};

static int OpenSocket(int family, const void* address, socklen_t size, int level, int addressInfoOption) {
  const int socket = ::socket(family, SOCK_DGRAM | SOCK_CLOEXEC, 0), yes = 1;
  if (family == AF_INET6) setsockopt(socket, IPPROTO_IPV6, IPV6_V6ONLY, &yes, sizeof yes);
  setsockopt(socket, level, addressInfoOption, &yes, sizeof yes);
  if (bind(socket, static_cast<const sockaddr*>(address), size) == 0) return socket;
  close(socket);
  return -1;
}

static std::array<std::uint8_t, 18> MappingKeyOf(const sockaddr_in6& address) {
  std::array<std::uint8_t, 18> key;
  std::memcpy(key.data(), &address.sin6_addr, 16);
  std::memcpy(key.data() + 16, &address.sin6_port, 2);
  return key;
}

Ipv6Bridge::Ipv6Bridge(Side side, const std::string& address, int port)
    : m_side(side), m_remoteNetworks(side == Side::Server ? kMaxMappings : 1) {
  sockaddr_in6 givenAddress{}, bindAddress{};
  givenAddress.sin6_family = bindAddress.sin6_family = AF_INET6;
  givenAddress.sin6_port = htons(static_cast<std::uint16_t>(port));
  const bool isValidAddress = inet_pton(AF_INET6, address.c_str(), &givenAddress.sin6_addr) == 1;
  if (side == Side::Server) bindAddress = givenAddress;
  m_remoteSocket =
      isValidAddress ? OpenSocket(AF_INET6, &bindAddress, sizeof bindAddress, IPPROTO_IPV6, IPV6_RECVPKTINFO)
                     : -1;
  sockaddr_in localAddress{};
  localAddress.sin_family = AF_INET;
  m_localSocket = OpenSocket(AF_INET, &localAddress, sizeof localAddress, IPPROTO_IP, IP_PKTINFO);
  m_stopEvent = eventfd(0, EFD_CLOEXEC);
  if (m_remoteSocket < 0 || m_localSocket < 0 || m_stopEvent < 0) {
    for (const int file : {m_remoteSocket, m_localSocket, m_stopEvent}) close(file);
    throw std::runtime_error(side == Side::Server
                                 ? "Cannot listen on UDP port " + std::to_string(port) +
                                       ": another program uses it. Choose another port with --port"
                                 : "Cannot open a UDP socket for " + address);
  }
  if (side == Side::Server) {
    m_libraryAddress = localAddress;
    m_libraryAddress.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    m_libraryAddress.sin_port = givenAddress.sin6_port;
  } else {
    AddMapping(givenAddress);
  }
  m_thread = std::thread([this] { Run(); });
}

Ipv6Bridge::~Ipv6Bridge() {
  eventfd_write(m_stopEvent, 1);
  m_thread.join();
  for (const int file : {m_remoteSocket, m_localSocket, m_stopEvent}) close(file);
}

std::uint64_t Ipv6Bridge::RemoteNetworkOf(std::uint32_t localAddress) const {
  const std::uint32_t index = ntohl(localAddress) - kFirstLocalAddressNumber;
  return index < m_remoteNetworks.size() ? m_remoteNetworks[index].load() : ntohl(localAddress);
}

int Ipv6Bridge::LocalPort() const {
  sockaddr_in localAddress{};
  socklen_t size = sizeof localAddress;
  getsockname(m_localSocket, reinterpret_cast<sockaddr*>(&localAddress), &size);
  return ntohs(localAddress.sin_port);
}

void Ipv6Bridge::Run() {
  pollfd sources[] = {{m_remoteSocket, POLLIN, 0}, {m_localSocket, POLLIN, 0}, {m_stopEvent, POLLIN, 0}};
  while (sources[2].revents == 0) {
    poll(sources, 3, -1);
    ForwardFromRemote();
    ForwardToRemote();
  }
}

void Ipv6Bridge::ForwardFromRemote() {
  Packet<sockaddr_in6, in6_pktinfo> packet;
  Packet<sockaddr_in, in_pktinfo> onward;
  for (int i = 0; i < 100 && packet.Receive(m_remoteSocket); ++i) {
    const int index = FindOrAddMapping(packet.address);
    if (index < 0 || packet.size == 0 || m_libraryAddress.sin_port == 0) continue;
    m_mappings[static_cast<std::size_t>(index)].ownAddress = packet.ownAddress;
    std::memcpy(onward.bytes, packet.bytes, onward.size = packet.size);
    onward.address = m_libraryAddress;
    onward.ownAddress.ipi_spec_dst.s_addr =
        htonl(kFirstLocalAddressNumber + static_cast<std::uint32_t>(index));
    onward.Send(m_localSocket);
  }
}

void Ipv6Bridge::ForwardToRemote() {
  Packet<sockaddr_in, in_pktinfo> packet;
  Packet<sockaddr_in6, in6_pktinfo> onward;
  for (int i = 0; i < 100 && packet.Receive(m_localSocket); ++i) {
    const std::uint32_t index = ntohl(packet.ownAddress.ipi_addr.s_addr) - kFirstLocalAddressNumber;
    const bool isFromLoopback = packet.address.sin_addr.s_addr == htonl(INADDR_LOOPBACK);
    if (!isFromLoopback || index >= m_mappings.size() || packet.size == 0) continue;
    if (m_side == Side::Game) m_libraryAddress = packet.address;
    std::memcpy(onward.bytes, packet.bytes, onward.size = packet.size);
    onward.address = m_mappings[index].address;
    onward.ownAddress = m_mappings[index].ownAddress;
    onward.Send(m_remoteSocket);
  }
}

/// Returns the index of an address in `m_mappings`. On the server, an unknown address is added. In the game,
/// the function returns -1 for it.
int Ipv6Bridge::FindOrAddMapping(const sockaddr_in6& address) {
  const auto known = m_mappingIndexes.find(MappingKeyOf(address));
  if (known == m_mappingIndexes.end()) return m_side == Side::Server ? AddMapping(address) : -1;
  m_mappings[static_cast<std::size_t>(known->second)].wasRecentlyUsed = true;
  return known->second;
}

/// Assigns a local address to a new remote one. If all mappings are in use, replaces one whose client has
/// sent nothing since this function last checked it. Clients that are playing send several packets a second.
/// New addresses aren't refused, because packets with forged senders could use up all mappings.
int Ipv6Bridge::AddMapping(const sockaddr_in6& address) {
  std::size_t index = m_mappings.size();
  if (index < m_remoteNetworks.size()) {
    m_mappings.emplace_back();
  } else {
    const auto next = [this] {
      return std::exchange(m_nextMappingToReuse, (m_nextMappingToReuse + 1) % m_mappings.size());
    };
    do index = next();
    while (std::exchange(m_mappings[index].wasRecentlyUsed, false));
    m_mappingIndexes.erase(MappingKeyOf(m_mappings[index].address));
  }
  m_mappings[index] = {.address = address};
  std::uint64_t network = 0;
  for (int i = 0; i < 6; ++i) network = network << 8 | address.sin6_addr.s6_addr[i];
  m_remoteNetworks[index] = network;
  return m_mappingIndexes[MappingKeyOf(address)] = static_cast<int>(index);
}

}  // namespace Viza
