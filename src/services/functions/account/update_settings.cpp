#include <algorithm>

#include "engine/letters.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/country_codes.h"
#include "services/functions/account/start_records.h"

namespace Viza {
namespace {

struct Parameters {
  std::string push_notification;  // "True" or "False"
  std::string language;
  std::string flag_code;
};
BOOST_DESCRIBE_STRUCT(Parameters, (), (push_notification, language, flag_code))

JsonObject UpdateSettings(FunctionCall& call, const Parameters& parameters) {
  const auto language = ReadLanguage(parameters.language);
  const std::string flag = ToLower(parameters.flag_code);
  if (!language) throw Refused("no such language");
  if (!std::ranges::count(kCountryCodes, flag)) throw Refused("no such flag");

  auto settings = call.account.Read<PlayerData_Settings>(PlayerDataKey::settings);
  settings.push_notification = parameters.push_notification == "True";
  settings.language = static_cast<int>(*language);
  settings.flag_code = flag;
  call.account.Write(PlayerDataKey::settings, settings);
  return {};
}
SERVER_FUNCTION(updateSettings, UpdateSettings)

}  // namespace
}  // namespace Viza
