#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/quests/attendance_helper.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"

namespace Viza {
namespace {

struct Parameters {
  int attendanceId = 0;
  int dayIdx = 0;
};
BOOST_DESCRIBE_STRUCT(Parameters, (), (attendanceId, dayIdx))

/// Moves on by a day, after the last one to the calendar that follows.
void MoveOn(PlayerAttendance& player, const Attendance& calendar) {
  player.nextRefreshTimestamp = TimeHelper::ToTimestamp(TimeHelper::NextDailyTime());
  if (++player.dayIndex < static_cast<int>(calendar.rewardIds.size())) return;
  player.prevAttendanceId = player.attendanceId;
  player.attendanceId = calendar.nextAttendanceId;
  player.dayIndex = 0;
}

JsonObject RequestAttendance(FunctionCall& call, const Parameters& parameters) {
  auto player = call.account.Read<PlayerAttendance>(PlayerDataKey::attendance);
  const Attendance* calendar =
      TitleData::instance().attendanceBundle().AttendanceMap().Find(player.attendanceId);
  const auto day = static_cast<std::size_t>(player.dayIndex);
  if (!calendar || day >= calendar->rewardIds.size()) throw Refused("there is no such day");

  // A day that was taken already is answered without a reward: an error would block the player's calendar.
  AddedResult reward;
  if (parameters.attendanceId == player.attendanceId && parameters.dayIdx == player.dayIndex &&
      !AttendanceHelper::IsPlayerAttendancedToday(player, call.now)) {
    reward = GrantShopReward(call, calendar->rewardIds[day]);
    MoveOn(player, *calendar);
    call.account.Write(PlayerDataKey::attendance, player);
  }
  JsonObject reply = RewardMembers(reward);
  reply.Add("newAttendanceId", std::int64_t{player.attendanceId});
  reply.Add("newPrevAttendanceId", std::int64_t{player.prevAttendanceId});
  reply.Add("newIndex", std::int64_t{player.dayIndex});
  reply.Add("newTimestamp", std::int64_t{player.nextRefreshTimestamp});
  return reply;
}
SERVER_FUNCTION(requestAttendance, RequestAttendance)

}  // namespace
}  // namespace Viza
