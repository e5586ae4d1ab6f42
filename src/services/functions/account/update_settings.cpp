#include <algorithm>

#include "engine/string_utils.h"
#include "records/functions/account.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/country_codes.h"
#include "services/functions/account/start_records.h"

namespace Viza::Functions {
namespace {

EmptyReply Handle(FunctionCall& call, const UpdateSettings& request) {
  const auto language = ParseLanguage(request.language);
  const std::string flag = ToLower(request.flag_code);
  if (!language) throw Refused("no such language");
  if (!std::ranges::count(kCountryCodes, flag)) throw Refused("no such flag");

  auto settings = call.account.Read<PlayerData_Settings>(PlayerDataKey::settings);
  settings.push_notification = request.push_notification == "True";
  settings.language = static_cast<int>(*language);
  settings.flag_code = flag;
  call.account.Write(PlayerDataKey::settings, settings);
  return {};
}
REGISTER_SERVER_FUNCTION(UpdateSettings)

}  // namespace
}  // namespace Viza::Functions
