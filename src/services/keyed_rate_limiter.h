#pragma once
#include <algorithm>
#include <cstdint>
#include <string>
#include <unordered_map>

namespace Viza {

/// A separate rate limit for each `who`, for example an account or a network. Allows a few actions at once,
/// and then one in each period. Connecting again doesn't reset the limit.
class KeyedRateLimiter {
 public:
  /// Allows one action per `takes`, and up to `patience / takes` actions at once. Both parameters are in the
  /// units of the caller's clock, which must never run backwards.
  KeyedRateLimiter(std::int64_t takes, std::int64_t patience) : m_takes(takes), m_patience(patience) {}

  bool IsTooMuch(const std::string& who, std::int64_t now) {
    const auto known = m_busyUntil.find(who);
    return known != m_busyUntil.end() && known->second + m_takes > now + m_patience;
  }
  void Count(const std::string& who, std::int64_t now, std::int64_t times = 1) {
    if (m_busyUntil.size() >= m_many) {
      std::erase_if(m_busyUntil, [=](const auto& entry) { return entry.second <= now; });
      m_many = std::max(kMany, 2 * m_busyUntil.size());
    }
    std::int64_t& until = m_busyUntil[who];
    until = std::max(until, now) + times * m_takes;
  }

 private:
  static constexpr std::size_t kMany = 1'000;
  std::int64_t m_takes, m_patience;
  std::unordered_map<std::string, std::int64_t> m_busyUntil;
  std::size_t m_many = kMany;
};

}  // namespace Viza
