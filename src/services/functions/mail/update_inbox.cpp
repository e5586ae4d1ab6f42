#include "records/player_keys.h"
#include "services/functions/mail/mails.h"

namespace Viza {
namespace {

JsonObject UpdateInbox(FunctionCall& call, const NoParameters&) {
  RemoveExpiredMail(call);
  JsonObject reply;
  reply.Add("inbox", ToJson(call.account.Read<Inbox>(PlayerDataKey::inbox)));
  return reply;
}
SERVER_FUNCTION(updateInbox, UpdateInbox)

}  // namespace
}  // namespace Viza
