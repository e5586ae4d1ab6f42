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

static constexpr std::uint32_t kFirst = 0x7F'01'00'00;  // kFirstPlace as a number
static constexpr std::size_t kMostPlaces = 1 << 16;

/// A packet that this machine receives or sends. `own` is this machine's address.
template <class Address, class Own>
struct Packet {
  static constexpr bool isIpv6 = std::is_same_v<Own, in6_pktinfo>;

  bool Receive(int socket) {
    msghdr message = Message(sizeof bytes);
    const ssize_t received = recvmsg(socket, &message, MSG_DONTWAIT | MSG_TRUNC);
    const cmsghdr* part = received < 0 ? nullptr : CMSG_FIRSTHDR(&message);
    if (part) std::memcpy(&own, CMSG_DATA(part), sizeof own);
    size = part && received <= static_cast<ssize_t>(sizeof bytes) ? static_cast<std::size_t>(received) : 0;
    return received >= 0;
  }
  void Send(int socket) {
    msghdr message = Message(size);
    cmsghdr* part = CMSG_FIRSTHDR(&message);
    part->cmsg_level = isIpv6 ? IPPROTO_IPV6 : IPPROTO_IP;
    part->cmsg_type = isIpv6 ? IPV6_PKTINFO : IP_PKTINFO;
    part->cmsg_len = CMSG_LEN(sizeof own);
    std::memcpy(CMSG_DATA(part), &own, sizeof own);
    // Errors are ignored, because the network library handles lost packets
    sendmsg(socket, &message, MSG_DONTWAIT);
  }
  msghdr Message(std::size_t length) {
    place = {bytes, length};
    return {&address, sizeof address, &place, 1, control, sizeof control, 0};
  }

  Address address{};  // address of the sender or the receiver
  Own own{};
  char bytes[4'096];
  std::size_t size = 0;
  iovec place{};
  alignas(cmsghdr) char control[CMSG_SPACE(sizeof(Own))] = {};
};

static int Open(int family, const void* address, socklen_t size, int level, int tellsOwnAddress) {
  const int socket = ::socket(family, SOCK_DGRAM | SOCK_CLOEXEC, 0), yes = 1;
  if (family == AF_INET6) setsockopt(socket, IPPROTO_IPV6, IPV6_V6ONLY, &yes, sizeof yes);
  setsockopt(socket, level, tellsOwnAddress, &yes, sizeof yes);
  if (bind(socket, static_cast<const sockaddr*>(address), size) == 0) return socket;
  close(socket);
  return -1;
}

static std::array<std::uint8_t, 18> KeyOf(const sockaddr_in6& address) {
  std::array<std::uint8_t, 18> key;
  std::memcpy(key.data(), &address.sin6_addr, 16);
  std::memcpy(key.data() + 16, &address.sin6_port, 2);
  return key;
}

Ipv6Bridge::Ipv6Bridge(End end, const std::string& address, int port)
    : m_end(end), m_networks(end == End::Services ? kMostPlaces : 1) {
  sockaddr_in6 distant{}, own{};
  distant.sin6_family = own.sin6_family = AF_INET6;
  distant.sin6_port = htons(static_cast<std::uint16_t>(port));
  const bool isAddress = inet_pton(AF_INET6, address.c_str(), &distant.sin6_addr) == 1;
  if (end == End::Services) own = distant;
  m_distant = isAddress ? Open(AF_INET6, &own, sizeof own, IPPROTO_IPV6, IPV6_RECVPKTINFO) : -1;
  sockaddr_in near{};
  near.sin_family = AF_INET;
  m_near = Open(AF_INET, &near, sizeof near, IPPROTO_IP, IP_PKTINFO);
  m_ending = eventfd(0, EFD_CLOEXEC);
  if (m_distant < 0 || m_near < 0 || m_ending < 0) {
    for (const int file : {m_distant, m_near, m_ending}) close(file);
    throw std::runtime_error(end == End::Services
                                 ? "Cannot listen on UDP port " + std::to_string(port) +
                                       ": another program uses it. Choose another port with --port"
                                 : "Cannot open a UDP socket for " + address);
  }
  if (end == End::Services) {
    m_library = near;
    m_library.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    m_library.sin_port = distant.sin6_port;
  } else {
    AddMapping(distant);
  }
  m_thread = std::thread([this] { Run(); });
}

Ipv6Bridge::~Ipv6Bridge() {
  eventfd_write(m_ending, 1);
  m_thread.join();
  for (const int file : {m_distant, m_near, m_ending}) close(file);
}

std::uint64_t Ipv6Bridge::NetworkOf(std::uint32_t place) const {
  const std::uint32_t number = ntohl(place) - kFirst;
  return number < m_networks.size() ? m_networks[number].load() : ntohl(place);
}

int Ipv6Bridge::Port() const {
  sockaddr_in near{};
  socklen_t size = sizeof near;
  getsockname(m_near, reinterpret_cast<sockaddr*>(&near), &size);
  return ntohs(near.sin_port);
}

void Ipv6Bridge::Run() {
  pollfd sources[] = {{m_distant, POLLIN, 0}, {m_near, POLLIN, 0}, {m_ending, POLLIN, 0}};
  while (sources[2].revents == 0) {
    poll(sources, 3, -1);
    CarryIn();
    CarryOut();
  }
}

void Ipv6Bridge::CarryIn() {
  Packet<sockaddr_in6, in6_pktinfo> packet;
  Packet<sockaddr_in, in_pktinfo> onward;
  for (int i = 0; i < 100 && packet.Receive(m_distant); ++i) {
    const int number = NumberOf(packet.address);
    if (number < 0 || packet.size == 0 || m_library.sin_port == 0) continue;
    m_places[static_cast<std::size_t>(number)].own = packet.own;
    std::memcpy(onward.bytes, packet.bytes, onward.size = packet.size);
    onward.address = m_library;
    onward.own.ipi_spec_dst.s_addr = htonl(kFirst + static_cast<std::uint32_t>(number));
    onward.Send(m_near);
  }
}

void Ipv6Bridge::CarryOut() {
  Packet<sockaddr_in, in_pktinfo> packet;
  Packet<sockaddr_in6, in6_pktinfo> onward;
  for (int i = 0; i < 100 && packet.Receive(m_near); ++i) {
    const std::uint32_t number = ntohl(packet.own.ipi_addr.s_addr) - kFirst;
    const bool isOwn = packet.address.sin_addr.s_addr == htonl(INADDR_LOOPBACK);
    if (!isOwn || number >= m_places.size() || packet.size == 0) continue;
    if (m_end == End::Game) m_library = packet.address;
    std::memcpy(onward.bytes, packet.bytes, onward.size = packet.size);
    onward.address = m_places[number].address;
    onward.own = m_places[number].own;
    onward.Send(m_distant);
  }
}

/// Returns the index of an address in `m_places`. On the server, an unknown address is added. In the game,
/// the function returns -1 for it.
int Ipv6Bridge::NumberOf(const sockaddr_in6& address) {
  const auto known = m_numbers.find(KeyOf(address));
  if (known == m_numbers.end()) return m_end == End::Services ? AddMapping(address) : -1;
  m_places[static_cast<std::size_t>(known->second)].isInUse = true;
  return known->second;
}

/// Assigns a place to a new address. If all places are taken, it reuses one whose client has sent nothing
/// since this function last checked it. Clients that are playing send several packets a second. New addresses
/// aren't refused, because packets with forged senders could use up all places.
int Ipv6Bridge::AddMapping(const sockaddr_in6& address) {
  std::size_t number = m_places.size();
  if (number < m_networks.size()) {
    m_places.emplace_back();
  } else {
    const auto next = [this] { return std::exchange(m_next, (m_next + 1) % m_places.size()); };
    do number = next();
    while (std::exchange(m_places[number].isInUse, false));
    m_numbers.erase(KeyOf(m_places[number].address));
  }
  m_places[number] = {.address = address};
  std::uint64_t network = 0;
  for (int i = 0; i < 8; ++i) network = network << 8 | address.sin6_addr.s6_addr[i];
  m_networks[number] = network;
  return m_numbers[KeyOf(address)] = static_cast<int>(number);
}

}  // namespace Viza
