#pragma once
#include <array>

#include "engine/describe.h"

namespace Viza {

/// The local reminders.
DEFINE_ENUM(PushType, UpdateDailyShop, MainQuestGoalSatisfied, UpdateCoopAdmission)

/// From when a reminder's minutes count: midnight in UTC, now, or local midnight.
DEFINE_ENUM(PeriodType, UTCTarget, Additive, LocalTarget)

struct PushSchedule {
  PushType type{};
  PeriodType periodType{};
  int addMinutes = 0;
};

namespace Constants {

/// The daily shop after 43 hours, then each day.
inline constexpr std::array pushSchedules{
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 2580},
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 4020},
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 5460},
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 6900},
};
inline constexpr int mainQuestPushPeriodMinutes = 180;

}  // namespace Constants
}  // namespace Viza
