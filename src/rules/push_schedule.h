#pragma once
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

}  // namespace Viza
