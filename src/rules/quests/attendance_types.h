#pragma once
#include "engine/describe.h"

namespace Viza {

/// The target group of a calendar of daily rewards: all players, new ones or returning ones.
DEFINE_ENUM(AttendanceType, Normal, New, Return)

DEFINE_ENUM(AttendancePeriodType, None, Weekly, Biweekly, Monthly)

/// The state of one day of the calendar.
DEFINE_ENUM(AttendancenState, None, NotYet, Received, ReceiveAvailable, NextReceiveDay)

/// The visual style of a day's reward.
DEFINE_ENUM(AttendanceItemTier, Normal, Purple, Yellow, Legendary)

}  // namespace Viza
