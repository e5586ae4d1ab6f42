#include "texts/time_texts.h"

#include "engine/device/zoned_time.h"
#include "engine/format.h"
#include "texts/texts.h"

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

}  // namespace Viza
