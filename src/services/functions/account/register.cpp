#include "records/functions/account.h"
#include "records/player_keys.h"
#include "services/functions/account/start_records.h"

namespace Viza::Functions {
namespace {

/// Sets up the account. Repeated calls change nothing.
EmptyReply Handle(FunctionCall& call, const Register& device) {
  if (call.account.ReadText(PlayerDataKey::Register)) return {};
  InitializeAccount(call, ParseLanguage(device.Language).value_or(VimoLanguage::English));
  return {};
}
REGISTER_SERVER_FUNCTION(Register)

}  // namespace
}  // namespace Viza::Functions
