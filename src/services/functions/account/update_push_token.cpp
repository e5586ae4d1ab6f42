#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/language.h"
#include "services/functions/server_functions.h"

namespace Viza {
namespace {

constexpr std::size_t kLongestToken = 4'096;

struct Parameters {
  std::string PushToken;
  int Language = 0;
};
BOOST_DESCRIBE_STRUCT(Parameters, (), (PushToken, Language))

JsonObject UpdatePushToken(FunctionCall& call, const Parameters& parameters) {
  if (parameters.PushToken.size() > kLongestToken) throw Refused("the push token is too long");
  auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  player.UpdateToken(parameters.PushToken);
  call.account.Write(PlayerDataKey::player, player);
  return {};
}
SERVER_FUNCTION(updatePushToken, UpdatePushToken)

}  // namespace
}  // namespace Viza
