#pragma once
#include <string_view>

#include "rules/quests/attendance_types.h"

namespace Viza {

class Shop;
struct Attendance;
struct PlayerAttendance;

/// The calendar of daily rewards, for a player at a time in Unix seconds.
namespace AttendanceHelper {

/// Whether today's reward is taken.
bool IsPlayerAttendancedToday(const PlayerAttendance& player, int now);

/// Of a day, counted from 1; None behind the calendar's end.
AttendancenState GetAttendancenState(const Attendance& attendance, int day, const PlayerAttendance& player,
                                     int now);

AttendanceItemTier GetAttendanceItemTier(int rewardId, const Shop& shop);

}  // namespace AttendanceHelper
}  // namespace Viza
