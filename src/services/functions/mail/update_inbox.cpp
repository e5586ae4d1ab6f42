#include "records/functions/mail.h"
#include "records/player_keys.h"
#include "services/functions/mail/mails.h"

namespace Viza::Functions {
namespace {

InboxNews Answer(FunctionCall& call, const UpdateInbox&) {
  RemoveExpiredMail(call);
  return {call.account.Read<Inbox>(PlayerDataKey::inbox)};
}
ANSWERS(UpdateInbox)

}  // namespace
}  // namespace Viza::Functions
