#include "records/functions/quests.h"
#include "records/player_keys.h"
#include "records/quests/attendance_helper.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

/// Moves on to the next day, or from the last day to the next calendar.
void AdvanceToNextDay(PlayerAttendance& player, const Attendance& calendar) {
  player.nextRefreshTimestamp = TimeHelper::ToTimestamp(TimeHelper::NextDailyTime());
  if (++player.dayIndex < static_cast<int>(calendar.rewardIds.size())) return;
  player.prevAttendanceId = player.attendanceId;
  player.attendanceId = calendar.nextAttendanceId;
  player.dayIndex = 0;
}

AttendanceReply Handle(FunctionCall& call, const RequestAttendance& request) {
  auto player = call.account.Read<PlayerAttendance>(PlayerDataKey::attendance);
  const AttendanceBundle& calendars = TitleData::instance().attendanceBundle();
  AttendanceHelper::FixCalendarPosition(player, calendars);
  const Attendance* calendar = calendars.AttendanceMap().Find(player.attendanceId);
  const auto day = static_cast<std::size_t>(player.dayIndex);
  if (!calendar || day >= calendar->rewardIds.size())
    throw Refused("the calendar has no reward for this day");

  // Even without a reward, the reply updates the calendar in the client.
  AddedResult reward;
  if (request.attendanceId == player.attendanceId && request.dayIdx == player.dayIndex &&
      !AttendanceHelper::IsPlayerAttendancedToday(player, call.now)) {
    reward = GrantShopReward(call, calendar->rewardIds[day]);
    AdvanceToNextDay(player, *calendar);
    call.account.Write(PlayerDataKey::attendance, player);
  }
  return {
      {reward}, player.attendanceId, player.prevAttendanceId, player.dayIndex, player.nextRefreshTimestamp};
}
REGISTER_SERVER_FUNCTION(RequestAttendance)

}  // namespace
}  // namespace Viza::Functions
