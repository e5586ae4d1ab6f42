#include "records/functions/account.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "services/functions/account/start_records.h"

namespace Viza::Functions {
namespace {

EmptyReply Handle(FunctionCall& call, const Reset&) {
  const auto settings = call.account.Read<PlayerData_Settings>(PlayerDataKey::settings);
  call.account.ClearData();
  InitializeAccount(call, ParseLanguage(std::to_string(settings.language)).value_or(VimoLanguage::English));
  return {};
}
REGISTER_SERVER_FUNCTION(Reset)

}  // namespace
}  // namespace Viza::Functions
