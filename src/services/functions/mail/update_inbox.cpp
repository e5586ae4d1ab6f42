#include "records/functions/mail.h"
#include "records/player_keys.h"
#include "services/functions/mail/mails.h"

namespace Viza::Functions {
namespace {

InboxReply Handle(FunctionCall& call, const UpdateInbox&) {
  MoveExpiredMailToDeleted(call);
  return {call.account.Read<Inbox>(PlayerDataKey::inbox)};
}
REGISTER_SERVER_FUNCTION(UpdateInbox)

}  // namespace
}  // namespace Viza::Functions
