#include "engine/format.h"
#include "records/quests.h"
#include "records/quests/seven_days_mission_helper.h"
#include "texts/common.h"
#include "texts/time_texts.h"

namespace Viza::SevenDaysMissionHelper {

using std::chrono::days;
using std::chrono::hours;
using std::chrono::minutes;
using std::chrono::seconds;
using TimeHelper::CountWhole;

bool IsLimitTimeOver(const std::optional<PlayerData_SevenDaysMission>& missions) {
  return !missions || TimeHelper::LeftTicks(missions->totalLimitTimestamp) < Ticks(0);
}

int GetNextDaysUnlockTimestamp(const PlayerData_SevenDaysMission& missions, int daysTabUnlockIndex) {
  constexpr int kPastTimestamp = 100'000;
  switch (daysTabUnlockIndex) {
    case 0:
      return missions.day2UnlockTimestamp;
    case 1:
      return missions.day3UnlockTimestamp;
    case 2:
      return missions.day4UnlockTimestamp;
    case 3:
      return missions.day5UnlockTimestamp;
    case 4:
      return missions.day6UnlockTimestamp;
    case 5:
      return missions.day7UnlockTimestamp;
    case 6:
      return missions.totalLimitTimestamp;
    default:
      return kPastTimestamp;
  }
}

std::int64_t GetLeftSecsNextDays(const PlayerData_SevenDaysMission& missions) {
  return CountWhole<seconds>(
      TimeHelper::LeftTicks(GetNextDaysUnlockTimestamp(missions, missions.daysTabUnlockIndex)));
}

std::string LobbyButtonTimeToString(Ticks left) {
  if (CountWhole<days>(left) > 0) return Format("{0} {1}", CountWhole<days>(left), Texts::timeLeftDays());
  if (CountWhole<hours>(left) > 0) return Format("{0}{1}", CountWhole<hours>(left), Texts::timeLeftHours());
  if (CountWhole<minutes>(left) > 0)
    return Format("{0}{1}", CountWhole<minutes>(left), Texts::timeLeftMinutes());
  return TimeHelper::ToSeconds(left);
}

std::string PopupTimeToString(Ticks left) {
  if (CountWhole<days>(left) < 1) return TimeHelper::ToHoursMinutesString(left);
  const std::string daysText = Format("{0} {1}", CountWhole<days>(left), Texts::timeLeftDays());
  const std::int64_t rest = CountWhole<hours>(left) % 24;
  return rest == 0 ? daysText : daysText + Format(" {0} {1}", rest, Texts::timeLeftHours());
}

}  // namespace Viza::SevenDaysMissionHelper
