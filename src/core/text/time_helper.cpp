/*
 * Converts between DateTime, Unix timestamps and ISO texts, finds the next daily and half-daily
 * times, and words time spans for the player. The current time comes from the world's clock, so it
 * stays the same within a frame and follows corrections of UTC. Day limits are midnights in UTC,
 * not local ones. The text methods hand short spans down, from hours to minutes to seconds.
 */
#include "core/text/time_helper.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/clock.h"
#include "engine/device/zoned_time.h"
#include "engine/format.h"
#include "engine/world.h"
#include "texts/texts.h"

namespace Viza {
namespace {

using std::chrono::days;
using std::chrono::floor;
using std::chrono::hours;
using std::chrono::minutes;
using std::chrono::seconds;

// Cuts towards zero: 119 seconds are 1 minute, and -30 seconds are 0 minutes.
template <class Unit>
std::int64_t Whole(Ticks span) {
  return std::chrono::duration_cast<Unit>(span).count();
}

// Only the lengths of these patterns are used, to tell the formats apart.
constexpr std::string_view kToMinutes = "yyyy-MM-ddTHH:mm", kToSeconds = "yyyy-MM-ddTHH:mm:ss";

// Stands in for a time that can't be read. It is counted from now, so reading the same bad text
// later gives a later time.
DateTime OneHourAhead() { return TimeHelper::FromTimestamp(TimeHelper::NowTimestamp()) + hours(1); }

std::string OneUnit(std::int64_t count, std::string_view unit) { return Format("{0} {1}", count, unit); }

std::string TwoUnits(std::int64_t count, std::string_view unit, std::int64_t rest,
                     std::string_view restUnit) {
  return rest == 0 ? Format("{0}{1}", count, unit) : Format("{0}{1} {2}{3}", count, unit, rest, restUnit);
}

}  // namespace

DateTime TimeHelper::UtcNow() {
  return DateTime(Ticks(World::Current().GetClock().UtcTicks() - Clock::kUnixStart));
}

std::int32_t TimeHelper::NowTimestamp() { return ToTimestamp(UtcNow()); }

std::int32_t TimeHelper::ToTimestamp(DateTime time) {
  using Limits = std::numeric_limits<std::int32_t>;
  // Times outside the 32-bit range, such as those after January 2038, become the nearest limit
  // instead of wrapping round.
  return static_cast<std::int32_t>(
      std::clamp<std::int64_t>(Whole<seconds>(time.time_since_epoch()), Limits::min(), Limits::max()));
}

DateTime TimeHelper::FromTimestamp(std::int32_t timestamp) { return DateTime(seconds(timestamp)); }
Ticks TimeHelper::LeftTicks(DateTime time) { return time - UtcNow(); }
Ticks TimeHelper::LeftTicks(std::int32_t timestamp) { return LeftTicks(FromTimestamp(timestamp)); }

bool TimeHelper::OngoingUtcNow(DateTime start, DateTime end) {
  const DateTime now = UtcNow();
  // The end is exclusive, so of two periods that follow each other directly, only one is ongoing.
  return start <= now && now < end;
}

int TimeHelper::GetDayDiffThan(std::int32_t timestamp, std::int32_t compare) {
  // Counts midnights, not spans of 24 hours: from 23:59 to 00:01 is 1 day. Negative if compare
  // lies on an earlier day.
  return static_cast<int>(
      (floor<days>(FromTimestamp(compare)) - floor<days>(FromTimestamp(timestamp))).count());
}

int TimeHelper::GetLastDays(DateTime time) {
  // Counts full spans of 24 hours, so 47 hours are 1 day. A time in the future gives 0.
  return static_cast<int>(std::max<std::int64_t>(Whole<days>(UtcNow() - time), 0));
}

// Exactly at midnight, this is the following midnight, 24 hours ahead.
DateTime TimeHelper::NextDailyTime() { return floor<days>(UtcNow()) + days(1); }

DateTime TimeHelper::NextDailyUnlockTime(std::int32_t timestamp) {
  // Counts from the timestamp's day, not from today, so the result may already have passed.
  return floor<days>(FromTimestamp(timestamp)) + days(1);
}

DateTime TimeHelper::NextRefreshTime() {
  using HalfDays = std::chrono::duration<std::int64_t, std::ratio<43200>>;
  // Half days count from midnight at the start of 1970, so the refreshes fall at 00:00 and 12:00
  // UTC. At 13:30 the next one is at midnight.
  return floor<HalfDays>(UtcNow()) + HalfDays(1);
}

DateTime TimeHelper::ToDateTime(std::string_view text) {
  // Only a text of exactly 19 characters is read, so one that ends in a zone also gives the time
  // one hour ahead.
  return text.size() == kToSeconds.size() ? ToDateTimeIso8601Format(text) : OneHourAhead();
}

DateTime TimeHelper::ToDateTimeIso8601Format(std::string_view text) {
  std::string full(text);
  // Adds the missing seconds: 10:30Z becomes 10:30:00Z.
  if (text.size() == kToMinutes.size() + 1 && text.ends_with('Z')) full.insert(kToMinutes.size(), ":00");
  if (text.size() == kToSeconds.size()) full += 'Z';  // without a zone it is UTC
  const auto time = FromIso8601(full);
  return time ? time->utc : OneHourAhead();
}

std::string TimeHelper::ToString(Ticks left) {
  // Days begin at two: 47 hours are still shown in hours, 48 hours as 2 days. ToShortString
  // already changes to days at 24 hours.
  if (Whole<days>(left) > 1) return OneUnit(Whole<days>(left), Texts::timeLeftDays());
  if (Whole<hours>(left) > 0) return OneUnit(Whole<hours>(left), Texts::timeLeftHours());
  return ToHoursMinutesString(left);
}

std::string TimeHelper::GetRemainingTextAlt(std::int32_t timestamp) { return ToString(LeftTicks(timestamp)); }

std::string TimeHelper::ToHoursMinutesString(Ticks left) {
  if (Whole<hours>(left) < 1) return ToMinutesSecondsString(left);
  // Hours aren't limited to a day: 25 hours and 5 minutes give 25 and 5. If no minutes are left
  // over, only the hours appear.
  return TwoUnits(Whole<hours>(left), Texts::timeLeftHours(), Whole<minutes>(left) % 60,
                  Texts::timeLeftMinutes());
}

std::string TimeHelper::ToMinutesSecondsString(Ticks left) {
  if (Whole<minutes>(left) < 1) return ToSeconds(left);
  return TwoUnits(Whole<minutes>(left), Texts::timeLeftMinutes(), Whole<seconds>(left) % 60,
                  Texts::timeLeftSeconds());
}

std::string TimeHelper::ToSeconds(Ticks left) {
  const std::int64_t count = Whole<seconds>(left);
  // A span that has run out, or has less than a second left, shows a dash.
  return count < 1 ? "-" : Format("{0}{1}", count, Texts::timeLeftSeconds());
}

std::string TimeHelper::ToShortString(Ticks left) {
  if (Whole<days>(left) > 0) return OneUnit(Whole<days>(left), Texts::timeLeftDays());
  if (Whole<hours>(left) > 0) return OneUnit(Whole<hours>(left), Texts::timeLeftHours());
  if (Whole<minutes>(left) > 0) return OneUnit(Whole<minutes>(left), Texts::timeLeftMinutes());
  return ToSeconds(left);
}

std::string TimeHelper::GetRemainingText(Ticks left) {
  return left < Ticks(0) ? "--:--:--" : ToText(left, "hh:mm:ss");
}

std::string TimeHelper::GetRemainingText(std::int32_t timestamp) {
  return GetRemainingText(LeftTicks(timestamp));
}

std::string TimeHelper::ClanMessage::ToLastTime(DateTime time) {
  const Ticks age = UtcNow() - time;
  if (Whole<days>(age) > 0) return OneUnit(Whole<days>(age), Texts::timeLeftDays());
  // ToHoursMinutesString would write full hours without a space before the unit; OneUnit matches
  // the other single units here.
  if (Whole<hours>(age) > 0 && Whole<minutes>(age) % 60 == 0)
    return OneUnit(Whole<hours>(age), Texts::timeLeftHours());
  if (Whole<hours>(age) > 0) return ToHoursMinutesString(age);
  if (Whole<minutes>(age) > 0) return OneUnit(Whole<minutes>(age), Texts::timeLeftMinutes());
  // Also covers a time slightly ahead of the world's clock, whose age is negative.
  return std::string(Texts::timeJustNow());
}

float TimeHelper::GetFxTimeRatio(float period) {
  // With a period of 2, the time 5 gives 1 / 2 = 0.5. RealTime() ignores timeScale, so effects
  // keep their pace when the game is slowed. The period must not be 0.
  return std::fmod(World::Current().GetClock().RealTime(), period) / period;
}

}  // namespace Viza
