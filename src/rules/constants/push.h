#pragma once
#include <array>

#include "engine/describe.h"

namespace Viza {

/// The types of local reminders.
DEFINE_ENUM(PushType, UpdateDailyShop, MainQuestGoalSatisfied, UpdateCoopAdmission)

/// The time to which a reminder's `addMinutes` is added: the start of today in UTC, now, or the start of
/// today in local time.
DEFINE_ENUM(PeriodType, UTCTarget, Additive, LocalTarget)

struct PushSchedule {
  PushType type{};
  PeriodType periodType{};
  int addMinutes = 0;
};

namespace Constants {

inline constexpr int mainQuestPushPeriodMinutes = 180;
/// Reminders that the daily shop has new offers: at 19:00 local time on each of the next four days.
inline constexpr std::array pushSchedules{
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 2580},
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 4020},
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 5460},
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 6900},
};

}  // namespace Constants
}  // namespace Viza
