#include "records/functions/account.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/language.h"
#include "services/functions/server_functions.h"

namespace Viza::Functions {
namespace {

constexpr std::size_t kMaxPushTokenLength = 256;

EmptyReply Handle(FunctionCall& call, const UpdatePushToken& request) {
  if (request.PushToken.size() > kMaxPushTokenLength) throw Refused("the push token is too long");
  auto player = call.account.Read<PlayerData_Player>(PlayerDataKey::player);
  player.UpdateToken(request.PushToken);
  call.account.Write(PlayerDataKey::player, player);
  return {};
}
REGISTER_SERVER_FUNCTION(UpdatePushToken)

}  // namespace
}  // namespace Viza::Functions
