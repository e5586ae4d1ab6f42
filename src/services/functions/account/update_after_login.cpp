#include <algorithm>

#include "records/functions/account.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/title_data.h"
#include "services/functions/account/login_record.h"
#include "services/functions/mail/mails.h"
#include "services/functions/season/season_change.h"
#include "services/functions/tickets.h"

namespace Viza::Functions {
namespace {

/// Gives a player who returns after a long absence the calendar for returning players. Players who already
/// have a special calendar, such as the one for new players, keep it. Returns whether the calendar has
/// changed.
bool TryStartReturnCalendar(FunctionCall& call, LoginRecord& login) {
  constexpr int kLongAbsenceSeconds = 14 * kSecondsPerDay;
  auto attendance = call.account.Read<PlayerAttendance>(PlayerDataKey::attendance);
  // The client can stay open for a long time without updating `lastLogin`, so the last reward claimed from
  // the calendar also counts as a visit.
  const int lastSeen = std::max(login.lastLogin, attendance.nextRefreshTimestamp);
  const AttendanceBundle& bundle = TitleData::instance().attendanceBundle();
  const Attendance* currentCalendar = bundle.AttendanceMap().Find(attendance.attendanceId);
  const auto returnCalendar =
      std::ranges::find(bundle.attendances, AttendanceType::Return, &Attendance::type);
  if (call.now - lastSeen < kLongAbsenceSeconds || returnCalendar == bundle.attendances.end() ||
      (currentCalendar && currentCalendar->type != AttendanceType::Normal))
    return false;
  login.leftDay = attendance.dayIndex;
  call.account.Write(PlayerDataKey::attendance, PlayerAttendance{.attendanceId = returnCalendar->id});
  return true;
}

EmptyReply Handle(FunctionCall& call, const UpdateAfterLogin&) {
  auto login = call.account.Read<LoginRecord>(kLoginRecordKey);
  login.hasNews |= TryStartReturnCalendar(call, login);
  login.lastLogin = call.now;
  login.hasNews |= TryGrantFreePass(call);
  // The ticket was paid for a search that ended with the last session.
  login.hasNews |= TryRefundUnusedMirrorTicket(call);

  const auto stored = call.account.Read<InventoryTicket>(PlayerDataKey::ticket);
  const InventoryTicket tickets = ReadTickets(call);
  const bool hasNewTickets = stored.dhts != tickets.dhts;
  if (hasNewTickets) call.account.Write(PlayerDataKey::ticket, tickets);
  if (MoveExpiredMailToDeleted(call) || hasNewTickets) login.hasNews = true;
  call.account.Write(kLoginRecordKey, login);
  return {};
}
REGISTER_SERVER_FUNCTION(UpdateAfterLogin)

}  // namespace
}  // namespace Viza::Functions
