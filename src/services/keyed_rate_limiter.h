#pragma once
#include <algorithm>
#include <cstdint>
#include <string>
#include <unordered_map>

namespace Viza {

/// A separate rate limit for each `key`, for example an account or a network. Allows a few actions at once,
/// and then one in each period. Connecting again doesn't reset the limit.
class KeyedRateLimiter {
 public:
  /// Allows one action per `interval`, and up to `burstDuration / interval` actions at once. Both are in the
  /// units of the caller's clock, which must never run backwards.
  KeyedRateLimiter(std::int64_t interval, std::int64_t burstDuration)
      : m_interval(interval), m_burstDuration(burstDuration) {}

  bool IsExceeded(const std::string& key, std::int64_t now) const {
    const auto known = m_busyUntil.find(key);
    return known != m_busyUntil.end() && known->second + m_interval > now + m_burstDuration;
  }
  void Use(const std::string& key, std::int64_t now, std::int64_t times = 1) {
    if (m_busyUntil.size() >= m_cleanupSize) {
      std::erase_if(m_busyUntil, [=](const auto& entry) { return entry.second <= now; });
      m_cleanupSize = std::max(kMinCleanupSize, 2 * m_busyUntil.size());
    }
    std::int64_t& until = m_busyUntil[key];
    until = std::max(until, now) + times * m_interval;
  }

 private:
  static constexpr std::size_t kMinCleanupSize = 1'000;
  std::int64_t m_interval, m_burstDuration;
  std::unordered_map<std::string, std::int64_t> m_busyUntil;
  std::size_t m_cleanupSize = kMinCleanupSize;
};

}  // namespace Viza
