#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <utility>

#include "rules/constants/meter.h"

namespace Viza {

/// Measures the damage that one side of a battle does. Time stamps are milliseconds of the battle's clock.
class DPSCalculator {
 public:
  void Init(int startTimestamp);
  void AddDamage(int timestamp, std::int64_t damage);

  /// Damage per second over the last two seconds.
  std::int64_t GetDPS(int timestamp);
  /// The highest value since Init.
  std::int64_t MaxDPS() const { return maxDPS; }

  /// All damage since the reader's last call. Each has a count of his own, for several may look on.
  std::int64_t FlushDamageRecord(std::int64_t& read) const {
    return accumulatedDamage - std::exchange(read, accumulatedDamage);
  }
  std::int64_t FlushDamageRecord() { return FlushDamageRecord(m_read); }

 private:
  std::int64_t Measure(int interval);

  static constexpr int intervalTimestamp = static_cast<int>(Constants::DPSInterval * 1000);
  static constexpr int unitCount =
      static_cast<int>(Constants::DPSDuration / Constants::DPSInterval);  // that count
  static constexpr int unitBufferCount = 2;

  struct Unit {
    int iteration = 0;  // the interval whose damage it holds
    std::int64_t damage = 0;
  };
  std::array<Unit, unitCount + unitBufferCount> m_units;
  std::int64_t maxDPS = 0;
  int startTimestamp = 0;
  std::int64_t accumulatedDamage = 0, m_read = 0;
  // The running interval doesn't count yet: as long as it runs, the answer stays.
  std::optional<int> m_measured;
  std::int64_t m_dps = 0;
};

}  // namespace Viza
