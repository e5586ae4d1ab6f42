#include "core/text/time_helper.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <optional>

#include "engine/clock.h"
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

template <class Unit>
std::int64_t Whole(Ticks span) {
  return std::chrono::duration_cast<Unit>(span).count();
}

/// Reads a fixed form such as "2023-05-01T10:00:00" from the front of a text.
class DateReader {
 public:
  explicit DateReader(std::string_view text) : m_rest(text) {}

  bool Skip(char letter) {
    if (!m_rest.starts_with(letter)) return false;
    m_rest.remove_prefix(1);
    return true;
  }

  int Number(std::size_t digits) {
    int number = 0;
    for (std::size_t i = 0; i < digits; ++i) {
      if (m_rest.empty() || m_rest[0] < '0' || m_rest[0] > '9') {
        m_failed = true;
        return 0;
      }
      number = number * 10 + (m_rest[0] - '0');
      m_rest.remove_prefix(1);
    }
    return number;
  }

  int NumberAfter(char separator, std::size_t digits) {
    if (!Skip(separator)) m_failed = true;
    return Number(digits);
  }

  std::size_t CountDigits() const { return std::min(m_rest.find_first_not_of("0123456789"), m_rest.size()); }

  bool IsAtEnd() const { return m_rest.empty() && !m_failed; }
  void Fail() { m_failed = true; }

 private:
  std::string_view m_rest;
  bool m_failed = false;
};

std::optional<DateTime> ReadDateAndMinutes(DateReader& reader) {
  const int year = reader.Number(4);
  const int month = reader.NumberAfter('-', 2);
  const int day = reader.NumberAfter('-', 2);
  const int hour = reader.NumberAfter('T', 2);
  const int minute = reader.NumberAfter(':', 2);
  const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month),
                                         std::chrono::day(day)};
  if (!date.ok() || hour > 23 || minute > 59) return std::nullopt;
  return std::chrono::sys_days(date) + hours(hour) + minutes(minute);
}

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
  return static_cast<std::int32_t>(
      std::clamp<std::int64_t>(Whole<seconds>(time.time_since_epoch()), Limits::min(), Limits::max()));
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
  return static_cast<int>(std::max<std::int64_t>(Whole<days>(UtcNow() - time), 0));
}

DateTime TimeHelper::NextDailyTime() { return floor<days>(UtcNow()) + days(1); }

DateTime TimeHelper::NextDailyUnlockTime(std::int32_t timestamp) {
  return floor<days>(FromTimestamp(timestamp)) + days(1);
}

DateTime TimeHelper::NextRefreshTime() {
  using HalfDays = std::chrono::duration<std::int64_t, std::ratio<43200>>;
  return floor<HalfDays>(UtcNow()) + HalfDays(1);
}

DateTime TimeHelper::ToDateTime(std::string_view text) {
  DateReader reader(text);
  const auto time = ReadDateAndMinutes(reader);
  const int second = reader.NumberAfter(':', 2);
  return time && second < 60 && reader.IsAtEnd() ? *time + seconds(second) : OneHourAhead();
}

DateTime TimeHelper::ToDateTimeIso8601Format(std::string_view text) {
  DateReader reader(text);
  const auto start = ReadDateAndMinutes(reader);
  if (!start) return OneHourAhead();
  DateTime time = *start;
  bool mayHaveOffset = false;
  if (reader.Skip(':')) {
    const int second = reader.Number(2);
    if (second > 59) reader.Fail();
    time += seconds(second);
    mayHaveOffset = true;
    if (reader.Skip('.')) {
      const std::size_t digits = reader.CountDigits();
      if (digits > 7) reader.Fail();
      std::int64_t fraction = reader.Number(std::min<std::size_t>(digits, 7));
      for (std::size_t i = digits; i < 7; ++i) fraction *= 10;
      time += Ticks(fraction);
      mayHaveOffset = false;
    }
  }
  if (!reader.Skip('Z')) {
    if (!mayHaveOffset) reader.Fail();
    if (!reader.IsAtEnd()) {
      const int sign = reader.Skip('-') ? -1 : reader.Skip('+') ? 1 : 0;
      if (sign == 0) reader.Fail();
      const int offsetHours = reader.Number(2);
      time -= sign * (hours(offsetHours) + minutes(reader.NumberAfter(':', 2)));
    }
  }
  return reader.IsAtEnd() ? time : OneHourAhead();
}

std::string TimeHelper::ToString(Ticks left) {
  if (Whole<days>(left) > 1) return OneUnit(Whole<days>(left), Texts::timeLeftDays());
  if (Whole<hours>(left) > 0) return OneUnit(Whole<hours>(left), Texts::timeLeftHours());
  return ToHoursMinutesString(left);
}

std::string TimeHelper::GetRemainingTextAlt(std::int32_t timestamp) { return ToString(LeftTicks(timestamp)); }

std::string TimeHelper::ToHoursMinutesString(Ticks left) {
  if (Whole<hours>(left) < 1) return ToMinutesSecondsString(left);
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
  if (Whole<hours>(age) > 0 && Whole<minutes>(age) % 60 == 0)
    return OneUnit(Whole<hours>(age), Texts::timeLeftHours());
  if (Whole<hours>(age) > 0) return ToHoursMinutesString(age);
  if (Whole<minutes>(age) > 0) return OneUnit(Whole<minutes>(age), Texts::timeLeftMinutes());
  return std::string(Texts::timeJustNow());
}

float TimeHelper::GetFxTimeRatio(float period) {
  return std::fmod(World::Current().GetClock().RealTime(), period) / period;
}

}  // namespace Viza
