#include "records/player_keys.h"
#include "records/player_records.h"
#include "services/functions/account/start_records.h"

namespace Viza {
namespace {

/// Raises the records of an older version to what the content asks for.
JsonObject Validate(FunctionCall& call, const DeviceLanguage& device) {
  const auto validation = call.account.Read<PlayerData_Validation>(PlayerDataKey::validation);
  const bool isOld = validation.version < TargetVersion(call);
  if (isOld) AddStartRecords(call, ReadLanguage(device.Language).value_or(VimoLanguage::English));
  JsonObject reply;
  reply.Add("mustReload", isOld);
  return reply;
}
SERVER_FUNCTION(validate, Validate)

}  // namespace
}  // namespace Viza
