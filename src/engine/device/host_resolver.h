#pragma once
#include <chrono>
#include <future>
#include <map>
#include <string>

namespace Engine {

/// Finds the addresses of hosts. Name servers can be slow, so this runs in threads, and no frame waits for
/// it.
class HostResolver {
 public:
  /// Numeric addresses, separated by commas. Empty if none were found.
  using Addresses = std::shared_future<std::string>;
  /// Returns the last known addresses, or the result of the running lookup if none are known yet. Looks up
  /// known addresses again after a minute.
  Addresses Resolve(const std::string& name);

 private:
  using Clock = std::chrono::steady_clock;
  struct Host {
    Addresses knownAddresses, lookup;
    Clock::time_point lookupBeganAt;
  };
  std::map<std::string, Host> m_hosts;
};

inline bool IsLookupDone(const HostResolver::Addresses& addresses) {
  return addresses.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

}  // namespace Engine
