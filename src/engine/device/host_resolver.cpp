#include "engine/device/host_resolver.h"

#include <netdb.h>
#include <sys/socket.h>

#include <array>
#include <thread>

namespace Engine {

static std::string LookUpAddresses(const std::string& name) {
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
static HostResolver::Addresses StartLookup(const std::string& name) {
  std::promise<std::string> found;
  HostResolver::Addresses addresses = found.get_future().share();
  std::thread([name, found = std::move(found)]() mutable {
    found.set_value(LookUpAddresses(name));
  }).detach();
  return addresses;
}

HostResolver::Addresses HostResolver::Resolve(const std::string& name) {
  constexpr std::chrono::minutes kRefreshInterval{1};
  Host& host = m_hosts[name];
  if (!host.lookup.valid() || IsLookupDone(host.lookup)) {
    if (host.lookup.valid() && !host.lookup.get().empty()) host.knownAddresses = host.lookup;
    if (!host.knownAddresses.valid() || Clock::now() - host.lookupBeganAt > kRefreshInterval) {
      host.lookup = StartLookup(name);
      host.lookupBeganAt = Clock::now();
    }
  }
  return host.knownAddresses.valid() ? host.knownAddresses : host.lookup;
}

}  // namespace Engine
