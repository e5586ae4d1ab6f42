#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <utility>

#include "rules/constants/meter.h"

namespace Viza {

/// Measures the damage to the monsters on one side of a battle. Timestamps are in milliseconds of the
/// battle's clock.
class DPSCalculator {
 public:
  void Init(int startTimestamp);
  void AddDamage(int timestamp, std::int64_t damage);

  /// Damage per second over the last `Constants::DPSDuration` seconds. Also updates MaxDPS().
  std::int64_t GetDPS(int timestamp);
  /// The highest result of GetDPS since Init.
  std::int64_t MaxDPS() const { return maxDPS; }

  /// Returns the damage since the last call with the same `read`, which it sets to the total damage so far.
  /// Each caller keeps its own counter.
  std::int64_t FlushDamageRecord(std::int64_t& read) const {
    return accumulatedDamage - std::exchange(read, accumulatedDamage);
  }
  std::int64_t FlushDamageRecord() { return FlushDamageRecord(m_flushedDamage); }

 private:
  std::int64_t Measure(int interval);

  static constexpr int intervalTimestamp = static_cast<int>(Constants::DPSInterval * 1000);
  static constexpr int unitCount = static_cast<int>(Constants::DPSDuration / Constants::DPSInterval);
  static constexpr int unitBufferCount = 2;

  struct Unit {
    int iteration = 0;  // the interval in which `damage` was done
    std::int64_t damage = 0;
  };
  std::array<Unit, unitCount + unitBufferCount> m_units;
  std::int64_t maxDPS = 0;
  int startTimestamp = 0;
  std::int64_t accumulatedDamage = 0, m_flushedDamage = 0;
  // The interval in which `m_dps` was calculated. GetDPS calculates it again in the next interval, or after
  // damage from an earlier interval was added.
  std::optional<int> m_measuredInterval;
  std::int64_t m_dps = 0;
};

}  // namespace Viza
