#pragma once
#include <string_view>

#include "rules/quests/attendance_types.h"

namespace Viza {

class Shop;
struct Attendance;
struct AttendanceBundle;
struct PlayerAttendance;

/// The calendar of daily rewards, for a player at a time in Unix seconds.
namespace AttendanceHelper {

/// Where the calendars of now have no such day any more, the player goes on with the first day of the one
/// that follows; or of the everyday one, when his own is gone.
void FindPlace(PlayerAttendance& player, const AttendanceBundle& bundle);

/// Whether today's reward is taken.
bool IsPlayerAttendancedToday(const PlayerAttendance& player, int now);

/// Of a day, counted from 1; None behind the calendar's end.
AttendancenState GetAttendancenState(const Attendance& attendance, int day, const PlayerAttendance& player,
                                     int now);

AttendanceItemTier GetAttendanceItemTier(int rewardId, const Shop& shop);

}  // namespace AttendanceHelper
}  // namespace Viza
