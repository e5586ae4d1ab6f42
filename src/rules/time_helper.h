#pragma once
#include <chrono>
#include <cstdint>
#include <ratio>
#include <string>
#include <string_view>
#include <utility>

namespace Viza {

/// A length of time in steps of 100 nanoseconds.
using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
/// A moment in UTC.
using DateTime = std::chrono::sys_time<Ticks>;

/// The clock, the days on which things refresh, and time as text. A time stamp is in Unix seconds.
namespace TimeHelper {

/// The full units of a span: Whole<std::chrono::hours>(left).
template <class Unit>
std::int64_t Whole(Ticks span) {
  return std::chrono::duration_cast<Unit>(span).count();
}

DateTime UtcNow();
std::int32_t NowTimestamp();
std::int32_t ToTimestamp(DateTime time);
DateTime FromTimestamp(std::int32_t timestamp);
Ticks LeftTicks(DateTime time);
Ticks LeftTicks(std::int32_t timestamp);
bool OngoingUtcNow(DateTime start, DateTime end);

/// How many calendar days the first moment lies before the second.
int GetDayDiffThan(std::int32_t timestamp, std::int32_t compare);
/// Whole days that have passed since then.
int GetLastDays(DateTime time);

// The next boundary; a moment on a boundary has the following one as its next.
DateTime NextDailyTime();
DateTime NextDailyUnlockTime(std::int32_t timestamp);
DateTime NextRefreshTime();  // at midnight and noon

// What cannot be read lies one hour ahead.
DateTime ToDateTime(std::string_view text);
DateTime ToDateTimeIso8601Format(std::string_view text);

/// Where in its period a repeating effect stands, from 0 to 1; all effects of a period keep step.
float GetFxTimeRatio(float period);

/// For what changes once a second: asked in each frame, it says yes in the first of each second.
class EachSecond {
 public:
  bool HasBegun() {
    const std::int32_t now = NowTimestamp();
    return now != std::exchange(m_second, now);
  }
  /// The next answer is yes.
  void Reset() { m_second = -1; }

 private:
  std::int32_t m_second = -1;
};

}  // namespace TimeHelper
}  // namespace Viza
