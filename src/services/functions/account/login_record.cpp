#include "services/functions/account/login_record.h"

#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"
#include "services/functions/account/later_times.h"
#include "services/functions/mail/mails.h"

namespace Viza {

void CountVisit(FunctionCall& call) {
  auto login = call.account.Read<LoginRecord>(kLoginRecord);
  if (login.lastLogin == 0) return;  // no account has begun
  const int days =
      TimeHelper::GetDayDiffThan(login.lastVisit == 0 ? login.lastLogin : login.lastVisit, call.now);
  if (days == 0 || days == -1) return;  // a clock may be set back by a moment; farther ahead it was wrong
  if (days < -1) {
    ForgetLaterTimes(call);
    login.hasNews = true;
  }
  EmptyDeletedMail(call);
  call.account.CountProgress(ProgressType::LoginDaily, 1);
  login.lastVisit = call.now;
  call.account.Write(kLoginRecord, login);
}

}  // namespace Viza
