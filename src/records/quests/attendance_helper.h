#pragma once
#include <string_view>

#include "rules/quests/attendance_types.h"

namespace Viza {

class Shop;
struct Attendance;
struct AttendanceBundle;
struct PlayerAttendance;

/// The calendar of daily rewards. `now` is in Unix seconds.
namespace AttendanceHelper {

/// Corrects the player's position if the calendar has changed. If the calendar no longer has the player's
/// day, they continue with the first day of the following calendar. If the calendar was removed, they
/// continue with the normal one.
void FixCalendarPosition(PlayerAttendance& player, const AttendanceBundle& bundle);

/// Whether the player has claimed today's reward.
bool IsPlayerAttendancedToday(const PlayerAttendance& player, int now);

/// The state of a day in the calendar. `day` is counted from 1. None for days after the calendar's end.
AttendancenState GetAttendancenState(const Attendance& attendance, int day, const PlayerAttendance& player,
                                     int now);

AttendanceItemTier GetAttendanceItemTier(int rewardId, const Shop& shop);

}  // namespace AttendanceHelper
}  // namespace Viza
