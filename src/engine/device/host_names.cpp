#include "engine/device/host_names.h"

#include <netdb.h>
#include <sys/socket.h>

#include <array>
#include <thread>

namespace Engine {

static std::string AddressesOf(const std::string& name) {
  const addrinfo wanted{.ai_socktype = SOCK_STREAM};
  addrinfo* first = nullptr;
  if (getaddrinfo(name.c_str(), nullptr, &wanted, &first) != 0) return {};
  std::string all;
  for (const addrinfo* one = first; one; one = one->ai_next) {
    std::array<char, NI_MAXHOST> text{};
    getnameinfo(one->ai_addr, one->ai_addrlen, text.data(), text.size(), nullptr, 0, NI_NUMERICHOST);
    const std::string address = text.data();
    if (address.find('%') != std::string::npos) continue;  // link-local: only valid on one network card
    all += (all.empty() ? "" : ",") + address;
  }
  freeaddrinfo(first);
  return all;
}

/// Starts a lookup in a new thread. A lookup can't be cancelled, so the thread is detached. The program can
/// then end without waiting for it.
static HostNames::Addresses LookUp(const std::string& name) {
  std::promise<std::string> found;
  HostNames::Addresses addresses = found.get_future().share();
  std::thread([name, found = std::move(found)]() mutable { found.set_value(AddressesOf(name)); }).detach();
  return addresses;
}

HostNames::Addresses HostNames::Find(const std::string& name) {
  constexpr std::chrono::minutes kFresh{1};
  Host& host = m_hosts[name];
  if (!host.next.valid() || IsResolved(host.next)) {
    if (host.next.valid() && !host.next.get().empty()) host.last = host.next;
    if (!host.last.valid() || Clock::now() - host.askedAt > kFresh) {
      host.next = LookUp(name);
      host.askedAt = Clock::now();
    }
  }
  return host.last.valid() ? host.last : host.next;
}

}  // namespace Engine
