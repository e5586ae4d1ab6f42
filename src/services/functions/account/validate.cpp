#include "records/functions/account.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "services/functions/account/start_records.h"

namespace Viza::Functions {
namespace {

ValidateReply Handle(FunctionCall& call, const Validate& device) {
  const auto validation = call.account.Read<PlayerData_Validation>(PlayerDataKey::validation);
  const bool hasOldRecords = validation.version < GetRequiredRecordVersion(call);
  if (hasOldRecords) AddMissingRecords(call, ParseLanguage(device.Language).value_or(VimoLanguage::English));
  return {hasOldRecords};
}
REGISTER_SERVER_FUNCTION(Validate)

}  // namespace
}  // namespace Viza::Functions
