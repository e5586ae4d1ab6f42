#pragma once
#include <chrono>
#include <future>
#include <map>
#include <string>

namespace Engine {

/// What the names of hosts stand for. Name servers may take long to tell, so a thread asks them: no frame
/// waits for it.
class HostNames {
 public:
  /// Numbers with commas between them; empty when nobody knows the name.
  using Addresses = std::shared_future<std::string>;
  /// What was found last holds until there is something newer: now and then it is looked up again.
  Addresses Find(const std::string& name);

 private:
  using Clock = std::chrono::steady_clock;
  struct Host {
    Addresses last, next;
    Clock::time_point askedAt;
  };
  std::map<std::string, Host> m_hosts;
};

inline bool IsThere(const HostNames::Addresses& addresses) {
  return addresses.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

}  // namespace Engine
