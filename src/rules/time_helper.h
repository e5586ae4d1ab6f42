#pragma once
#include <chrono>
#include <cstdint>
#include <ratio>
#include <string>
#include <string_view>
#include <utility>

namespace Viza {

/// A duration in steps of 100 nanoseconds.
using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
/// A time in UTC.
using DateTime = std::chrono::sys_time<Ticks>;

/// The current time, refresh times and date texts. Timestamps are in Unix seconds.
namespace TimeHelper {

/// Returns the number of full units in a duration, as in CountWhole<std::chrono::hours>(left).
template <class Unit>
std::int64_t CountWhole(Ticks span) {
  return std::chrono::duration_cast<Unit>(span).count();
}

DateTime UtcNow();
std::int32_t NowTimestamp();
std::int32_t ToTimestamp(DateTime time);
DateTime FromTimestamp(std::int32_t timestamp);
Ticks LeftTicks(DateTime time);
Ticks LeftTicks(std::int32_t timestamp);
bool OngoingUtcNow(DateTime start, DateTime end);

/// Returns how many calendar days `timestamp` is before `compare`.
int GetDayDiffThan(std::int32_t timestamp, std::int32_t compare);
/// Returns the full days since `time`, at least 0.
int GetLastDays(DateTime time);

// The next midnight in UTC, after now or after the timestamp.
DateTime NextDailyTime();
DateTime NextDailyUnlockTime(std::int32_t timestamp);
DateTime NextRefreshTime();  // the next midnight or noon in UTC

// If the text can't be read, these return the time one hour from now.
DateTime ToDateTime(std::string_view text);
DateTime ToDateTimeIso8601Format(std::string_view text);

/// Returns the progress of a repeating effect, from 0 to 1. Effects with the same period are synchronised.
float GetFxTimeRatio(float period);

/// For updates once a second: if called in each frame, `TryTick` returns true in the first frame of each
/// second.
class SecondTicker {
 public:
  bool TryTick() {
    const std::int32_t now = NowTimestamp();
    return now != std::exchange(m_lastSecond, now);
  }
  /// Makes the next `TryTick` return true.
  void Reset() { m_lastSecond = -1; }

 private:
  std::int32_t m_lastSecond = -1;
};

}  // namespace TimeHelper
}  // namespace Viza
