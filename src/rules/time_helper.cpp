#include "rules/time_helper.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/clock.h"
#include "engine/device/zoned_time.h"
#include "engine/format.h"
#include "engine/world.h"
#include "rules/read_date.h"

namespace Viza {
namespace {

using std::chrono::days;
using std::chrono::floor;
using std::chrono::hours;
using std::chrono::minutes;
using std::chrono::seconds;

constexpr std::string_view kMinutesFormat = "yyyy-MM-ddTHH:mm", kSecondsFormat = "yyyy-MM-ddTHH:mm:ss";

DateTime OneHourAhead() { return TimeHelper::FromTimestamp(TimeHelper::NowTimestamp()) + hours(1); }

}  // namespace

DateTime TimeHelper::UtcNow() {
  return DateTime(Ticks(World::Current().GetClock().UtcTicks() - Clock::kUnixEpochTicks));
}

std::int32_t TimeHelper::NowTimestamp() { return ToTimestamp(UtcNow()); }

std::int32_t TimeHelper::ToTimestamp(DateTime time) {
  using Limits = std::numeric_limits<std::int32_t>;
  return static_cast<std::int32_t>(
      std::clamp<std::int64_t>(CountWhole<seconds>(time.time_since_epoch()), Limits::min(), Limits::max()));
}

DateTime TimeHelper::FromTimestamp(std::int32_t timestamp) { return DateTime(seconds(timestamp)); }
Ticks TimeHelper::LeftTicks(DateTime time) { return time - UtcNow(); }
Ticks TimeHelper::LeftTicks(std::int32_t timestamp) { return LeftTicks(FromTimestamp(timestamp)); }

bool TimeHelper::OngoingUtcNow(DateTime start, DateTime end) {
  const DateTime now = UtcNow();
  return start <= now && now < end;
}

int TimeHelper::GetDayDiffThan(std::int32_t timestamp, std::int32_t compare) {
  return static_cast<int>(
      (floor<days>(FromTimestamp(compare)) - floor<days>(FromTimestamp(timestamp))).count());
}

int TimeHelper::GetLastDays(DateTime time) {
  return static_cast<int>(std::max<std::int64_t>(CountWhole<days>(UtcNow() - time), 0));
}

DateTime TimeHelper::NextDailyTime() { return NextDailyUnlockTime(NowTimestamp()); }
DateTime TimeHelper::NextDailyUnlockTime(std::int32_t timestamp) {
  return floor<days>(FromTimestamp(timestamp)) + days(1);
}

DateTime TimeHelper::NextRefreshTime() {
  using HalfDays = std::chrono::duration<std::int64_t, std::ratio<43200>>;
  return floor<HalfDays>(UtcNow()) + HalfDays(1);
}

DateTime TimeHelper::ToDateTime(std::string_view text) {
  return text.size() == kSecondsFormat.size() ? ToDateTimeIso8601Format(text) : OneHourAhead();
}

std::optional<DateTime> TimeHelper::ReadDate(std::string_view text) {
  std::string full(text);
  if (text.size() == kMinutesFormat.size() + 1 && text.ends_with('Z'))
    full.insert(kMinutesFormat.size(), ":00");
  if (text.size() == kSecondsFormat.size()) full += 'Z';  // UTC if the text has no time zone
  const auto time = FromIso8601(full);
  return time ? std::optional(time->utc) : std::nullopt;
}

DateTime TimeHelper::ToDateTimeIso8601Format(std::string_view text) {
  const auto date = ReadDate(text);
  return date ? *date : OneHourAhead();
}

float TimeHelper::GetFxTimeRatio(float period) {
  return static_cast<float>(std::fmod(World::Current().GetClock().RealTime() / period, 1));
}

}  // namespace Viza
