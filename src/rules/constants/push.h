#pragma once
#include <array>

#include "engine/describe.h"

namespace Viza {

/// The kinds of local reminders.
DEFINE_ENUM(PushType, UpdateDailyShop, MainQuestGoalSatisfied, UpdateCoopAdmission)

/// From when a reminder's minutes count: the day's midnight in UTC, now, or the day's midnight here.
DEFINE_ENUM(PeriodType, UTCTarget, Additive, LocalTarget)

/// When a reminder comes.
struct PushSchedule {
  PushType type{};
  PeriodType periodType{};
  int addMinutes = 0;
};

namespace Constants {

inline constexpr int mainQuestPushPeriodMinutes = 180;
/// The daily shop opened anew: at seven in the evening of each of the next four days.
inline constexpr std::array pushSchedules{
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 2580},
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 4020},
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 5460},
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 6900},
};

}  // namespace Constants
}  // namespace Viza
