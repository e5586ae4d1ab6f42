#include "core/text/time_helper.h"
#include "playerdata/player_keys.h"
#include "services/functions/account/login_record.h"
#include "services/functions/mail/mails.h"
#include "services/functions/tickets.h"

namespace Viza {
namespace {

/// Brings up to date what has changed with time while the player was away.
JsonObject UpdateAfterLogin(FunctionCall& call, const NoParameters&) {
  auto login = call.account.Read<LoginRecord>(kLoginRecord);
  if (TimeHelper::GetDayDiffThan(login.lastLogin, call.now) > 0)
    call.account.CountProgress(ProgressType::LoginDaily, 1);
  login.lastLogin = call.now;

  const auto stored = call.account.Read<InventoryTicket>(PlayerDataKey::ticket);
  const InventoryTicket tickets = ReadTickets(call);
  const bool hasNewTickets = stored.dhts != tickets.dhts;
  if (hasNewTickets) call.account.Write(PlayerDataKey::ticket, tickets);
  if (RemoveExpiredMail(call) || hasNewTickets) login.hasNews = true;
  call.account.Write(kLoginRecord, login);
  return {};
}
SERVER_FUNCTION(updateAfterLogin, UpdateAfterLogin)

}  // namespace
}  // namespace Viza
