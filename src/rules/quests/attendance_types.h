#pragma once
#include "engine/describe.h"

namespace Viza {

/// For whom a calendar of daily rewards is meant.
DEFINE_ENUM(AttendanceType, Normal, New, Return)

DEFINE_ENUM(AttendancePeriodType, None, Weekly, Biweekly, Monthly)

/// The state of one day of the calendar.
DEFINE_ENUM(AttendancenState, None, NotYet, Received, ReceiveAvailable, NextReceiveDay)

/// How splendid a day's reward looks.
DEFINE_ENUM(AttendanceItemTier, Normal, Purple, Yellow, Legendary)

}  // namespace Viza
