#include "engine/device/zoned_time.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/format.h"
#include "engine/read_number.h"
#include "engine/world.h"

namespace Engine {
namespace {

using std::chrono::floor;
using std::chrono::hours;
using std::chrono::minutes;
using std::chrono::seconds;
using Ticks = decltype(ZonedTime::utc)::duration;

constexpr int kFractionDigits = 7;

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

/// Whether `text` matches `pattern`, in which 0 stands for any digit.
bool MatchesPattern(std::string_view text, std::string_view pattern) {
  return std::ranges::equal(text, pattern,
                            [](char c, char wanted) { return wanted == '0' ? IsDigit(c) : c == wanted; });
}

int ReadInt(std::string_view digits) { return ReadNumber<int>(digits).value_or(0); }

std::optional<minutes> ReadOffset(std::string_view text) {
  if (text == "Z") return minutes(0);
  if (!MatchesPattern(text, "+00:00") && !MatchesPattern(text, "-00:00")) return std::nullopt;
  const minutes offset = hours(ReadInt(text.substr(1, 2))) + minutes(ReadInt(text.substr(4, 2)));
  return text[0] == '-' ? -offset : offset;
}

}  // namespace

ZonedTime ZonedTime::Now() {
  const Clock& clock = World::Current().GetClock();
  return {.utc = decltype(utc)(Ticks(clock.UtcTicks() - Clock::kUnixEpochTicks)),
          .offset = minutes(clock.UtcOffsetMinutes())};
}

std::string ToIso8601(const ZonedTime& time) {
  const auto local = time.utc + time.offset;
  const auto day = floor<std::chrono::days>(local);
  const std::chrono::year_month_day date(day);
  const std::chrono::hh_mm_ss clock(floor<seconds>(local - day));
  const std::chrono::hh_mm_ss offset(time.offset);
  std::string fraction = ToText((local - floor<seconds>(local)).count(), "0000000");
  fraction.erase(fraction.find_last_not_of('0') + 1);
  return Format("{0:0000}-{1:00}-{2:00}T{3:00}:{4:00}:{5:00}{6}{7}{8}{9:00}:{10:00}",
                static_cast<int>(date.year()), static_cast<unsigned>(date.month()),
                static_cast<unsigned>(date.day()), clock.hours().count(), clock.minutes().count(),
                clock.seconds().count(), fraction.empty() ? "" : ".", fraction,
                offset.is_negative() ? "-" : "+", offset.hours().count(), offset.minutes().count());
}

std::optional<ZonedTime> FromIso8601(std::string_view text) {
  constexpr std::string_view kDateTimePattern = "0000-00-00T00:00:00";
  if (!MatchesPattern(text.substr(0, kDateTimePattern.size()), kDateTimePattern)) return std::nullopt;
  const std::chrono::year_month_day date(std::chrono::year(ReadInt(text.substr(0, 4))),
                                         std::chrono::month(ReadInt(text.substr(5, 2))),
                                         std::chrono::day(ReadInt(text.substr(8, 2))));
  const int hour = ReadInt(text.substr(11, 2)), minute = ReadInt(text.substr(14, 2)),
            second = ReadInt(text.substr(17, 2));
  if (!date.ok() || hour > 23 || minute > 59 || second > 59) return std::nullopt;

  std::string_view rest = text.substr(kDateTimePattern.size());
  std::string fraction;
  if (rest.starts_with('.')) {
    fraction = rest.substr(1, std::ranges::find_if_not(rest.substr(1), IsDigit) - rest.begin() - 1);
    rest.remove_prefix(1 + fraction.size());
    if (fraction.empty() || fraction.size() > kFractionDigits) return std::nullopt;
    fraction.resize(kFractionDigits, '0');
  }
  const auto offset = ReadOffset(rest);
  if (!offset) return std::nullopt;
  const auto local = std::chrono::sys_days(date) + hours(hour) + minutes(minute) + seconds(second) +
                     Ticks(ReadInt(fraction));
  return ZonedTime{.utc = local - *offset, .offset = *offset};
}

}  // namespace Engine
