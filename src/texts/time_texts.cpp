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

std::string OneUnit(std::int64_t count, std::string_view unit) { return Format("{0} {1}", count, unit); }

std::string TwoUnits(std::int64_t count, std::string_view unit, std::int64_t rest,
                     std::string_view restUnit) {
  return rest == 0 ? Format("{0}{1}", count, unit) : Format("{0}{1} {2}{3}", count, unit, rest, restUnit);
}

std::string Countdown(std::string_view label, std::int32_t timestamp) {
  return Format("<size=80%>{0}:<size=100%> {1}", label,
                TimeHelper::ToString(TimeHelper::LeftTicks(timestamp)));
}

/// Joins the number and the text. Adds a space between them, unless the text begins with a space or with a
/// Chinese, Japanese or Korean character.
std::string Ago(std::int64_t count, std::string_view text) {
  constexpr unsigned char kFirstOfSigns = 0xE0;  // the lowest first byte of a three-byte character in UTF-8
  const auto first = static_cast<unsigned char>(text.empty() ? ' ' : text.front());
  return ToText(count) + (first != ' ' && first < kFirstOfSigns ? " " : "") + std::string(text);
}

}  // namespace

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

std::string Texts::GetTimeLeft(std::int32_t seconds) {
  if (seconds < 0) return Format("<size=100%>--<size=80%>{0}", timeLeftSeconds());
  std::string text;
  if (seconds >= 3600) text += Format("<size=100%>{0:N0}<size=80%>{1} ", seconds / 3600, timeLeftHours());
  if (seconds >= 60) text += Format("<size=100%>{0:00}<size=80%>{1} ", seconds / 60 % 60, timeLeftMinutes());
  return text + Format("<size=100%>{0:00}<size=80%>{1}", seconds % 60, timeLeftSeconds());
}

std::string Texts::GetExpiredText(std::int32_t timestamp) { return Countdown(timeLeftText(), timestamp); }
std::string Texts::GetEndsInText(std::int32_t timestamp) { return Countdown(timeEndsInText(), timestamp); }
std::string Texts::GetStartsInText(std::int32_t timestamp) {
  return Countdown(timeStartsInText(), timestamp);
}

std::string Texts::GetEndedAtString(std::int32_t timestamp) {
  const std::int64_t elapsed = std::int64_t{TimeHelper::NowTimestamp()} - timestamp;
  if (elapsed < 60) return Ago(elapsed, secondsBefore());
  if (elapsed < 3600) return Ago(elapsed / 60, minutesBefore());
  if (elapsed < 86400) return Ago(elapsed / 3600, hoursBefore());
  return Ago(elapsed / 86400, daysBefore());
}

}  // namespace Viza
