#include "records/player_keys.h"
#include "services/functions/account/start_records.h"

namespace Viza {
namespace {

/// Repeated calls change nothing: a client that lost the reply asks again.
JsonObject Register(FunctionCall& call, const DeviceLanguage& device) {
  if (call.account.ReadText(PlayerDataKey::Register)) return {};
  BeginAccount(call, ReadLanguage(device.Language).value_or(VimoLanguage::English));
  return {};
}
SERVER_FUNCTION(register, Register)

}  // namespace
}  // namespace Viza
