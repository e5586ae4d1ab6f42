#include "services/functions/account/login_record.h"

#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "services/functions/account/future_times.h"
#include "services/functions/mail/mails.h"

namespace Viza {

/// When the calendar for returning players is over, continues the monthly calendar where the player had left
/// it.
static void ResumeMonthlyCalendarIfDue(FunctionCall& call, LoginRecord& login) {
  auto attendance = call.account.Read<PlayerAttendance>(PlayerDataKey::attendance);
  const Attendance* calendar =
      TitleData::instance().attendanceBundle().AttendanceMap().Find(attendance.attendanceId);
  if (login.leftDay == 0 || !calendar || calendar->type != AttendanceType::Normal) return;
  attendance.dayIndex = std::exchange(login.leftDay, 0);
  call.account.Write(PlayerDataKey::attendance, attendance);
  login.hasNews = true;
}

void RecordDailyVisit(FunctionCall& call) {
  auto login = call.account.Read<LoginRecord>(kLoginRecordKey);
  if (login.lastLogin == 0) return;  // the player hasn't registered yet
  const int days =
      TimeHelper::GetDayDiffThan(login.lastVisit == 0 ? login.lastLogin : login.lastVisit, call.now);
  // If the clock is corrected slightly around midnight, the date can go back by one day. If it goes back
  // further, the clock was wrong, and the account may contain times in the future.
  if (days == 0 || days == -1) return;
  if (days < -1) {
    RepairAfterClockError(call);
    login.hasNews = true;
  }
  ClearDeletedMailContents(call);
  ResumeMonthlyCalendarIfDue(call, login);
  call.account.AddProgress(ProgressType::LoginDaily, 1);
  login.lastVisit = call.now;
  call.account.Write(kLoginRecordKey, login);
}

}  // namespace Viza
