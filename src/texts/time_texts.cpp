#include "texts/time_texts.h"

#include "engine/device/zoned_time.h"
#include "engine/format.h"
#include "texts/common.h"

namespace Viza {
namespace {

using std::chrono::days;
using std::chrono::hours;
using std::chrono::minutes;
using std::chrono::seconds;

std::string FormatOneUnit(std::int64_t count, std::string_view unit) {
  return Format("{0} {1}", count, unit);
}

std::string FormatTwoUnits(std::int64_t count, std::string_view unit, std::int64_t rest,
                           std::string_view restUnit) {
  return rest == 0 ? Format("{0}{1}", count, unit) : Format("{0}{1} {2}{3}", count, unit, rest, restUnit);
}

std::string FormatCountdown(std::string_view label, std::int32_t timestamp) {
  return Format("<size=80%>{0}:<size=100%> {1}", label,
                TimeHelper::ToString(TimeHelper::LeftTicks(timestamp)));
}

/// Joins the number and the text. Adds a space between them, unless the text begins with a space or with a
/// Chinese, Japanese or Korean character.
std::string FormatAgo(std::int64_t count, std::string_view text) {
  // The lowest first byte of a three-byte character in UTF-8.
  constexpr unsigned char kMinUtf8ThreeByteLead = 0xE0;
  const auto first = static_cast<unsigned char>(text.empty() ? ' ' : text.front());
  return ToText(count) + (first != ' ' && first < kMinUtf8ThreeByteLead ? " " : "") + std::string(text);
}

}  // namespace

std::string TimeHelper::ToString(Ticks remaining) {
  if (CountWhole<days>(remaining) > 1)
    return FormatOneUnit(CountWhole<days>(remaining), Texts::timeLeftDays());
  if (CountWhole<hours>(remaining) > 0)
    return FormatOneUnit(CountWhole<hours>(remaining), Texts::timeLeftHours());
  return ToHoursMinutesString(remaining);
}

std::string TimeHelper::GetRemainingTextAlt(std::int32_t timestamp) { return ToString(LeftTicks(timestamp)); }

std::string TimeHelper::ToHoursMinutesString(Ticks remaining) {
  if (CountWhole<hours>(remaining) < 1) return ToMinutesSecondsString(remaining);
  return FormatTwoUnits(CountWhole<hours>(remaining), Texts::timeLeftHours(),
                        CountWhole<minutes>(remaining) % 60, Texts::timeLeftMinutes());
}

std::string TimeHelper::ToMinutesSecondsString(Ticks remaining) {
  if (CountWhole<minutes>(remaining) < 1) return ToSeconds(remaining);
  return FormatTwoUnits(CountWhole<minutes>(remaining), Texts::timeLeftMinutes(),
                        CountWhole<seconds>(remaining) % 60, Texts::timeLeftSeconds());
}

std::string TimeHelper::ToSeconds(Ticks remaining) {
  const std::int64_t count = CountWhole<seconds>(remaining);
  return count < 1 ? "-" : Format("{0}{1}", count, Texts::timeLeftSeconds());
}

std::string TimeHelper::ToShortString(Ticks remaining) {
  if (CountWhole<days>(remaining) > 0)
    return FormatOneUnit(CountWhole<days>(remaining), Texts::timeLeftDays());
  if (CountWhole<hours>(remaining) > 0)
    return FormatOneUnit(CountWhole<hours>(remaining), Texts::timeLeftHours());
  if (CountWhole<minutes>(remaining) > 0)
    return FormatOneUnit(CountWhole<minutes>(remaining), Texts::timeLeftMinutes());
  return ToSeconds(remaining);
}

std::string TimeHelper::GetRemainingText(Ticks remaining) {
  return remaining < Ticks(0) ? "--:--:--" : ToText(remaining, "hh:mm:ss");
}

std::string TimeHelper::GetRemainingText(std::int32_t timestamp) {
  return GetRemainingText(LeftTicks(timestamp));
}

std::string TimeHelper::ClanMessage::ToLastTime(DateTime time) {
  const Ticks age = UtcNow() - time;
  if (CountWhole<days>(age) > 0) return FormatOneUnit(CountWhole<days>(age), Texts::timeLeftDays());
  if (CountWhole<hours>(age) > 0 && CountWhole<minutes>(age) % 60 == 0)
    return FormatOneUnit(CountWhole<hours>(age), Texts::timeLeftHours());
  if (CountWhole<hours>(age) > 0) return ToHoursMinutesString(age);
  if (CountWhole<minutes>(age) > 0) return FormatOneUnit(CountWhole<minutes>(age), Texts::timeLeftMinutes());
  return std::string(Texts::timeJustNow());
}

std::string Texts::GetTimeLeft(std::int32_t seconds) {
  if (seconds < 0) return Format("<size=100%>--<size=80%>{0}", timeLeftSeconds());
  std::string text;
  if (seconds >= 3600) text += Format("<size=100%>{0:N0}<size=80%>{1} ", seconds / 3600, timeLeftHours());
  if (seconds >= 60) text += Format("<size=100%>{0:00}<size=80%>{1} ", seconds / 60 % 60, timeLeftMinutes());
  return text + Format("<size=100%>{0:00}<size=80%>{1}", seconds % 60, timeLeftSeconds());
}

std::string Texts::GetExpiredText(std::int32_t timestamp) {
  return FormatCountdown(timeLeftText(), timestamp);
}
std::string Texts::GetEndsInText(std::int32_t timestamp) {
  return FormatCountdown(timeEndsInText(), timestamp);
}
std::string Texts::GetStartsInText(std::int32_t timestamp) {
  return FormatCountdown(timeStartsInText(), timestamp);
}

std::string Texts::GetEndedAtString(std::int32_t timestamp) {
  const std::int64_t elapsed = std::int64_t{TimeHelper::NowTimestamp()} - timestamp;
  if (elapsed < 60) return FormatAgo(elapsed, secondsBefore());
  if (elapsed < 3600) return FormatAgo(elapsed / 60, minutesBefore());
  if (elapsed < 86400) return FormatAgo(elapsed / 3600, hoursBefore());
  return FormatAgo(elapsed / 86400, daysBefore());
}

}  // namespace Viza
