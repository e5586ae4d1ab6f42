#include "records/functions/account.h"
#include "services/functions/server_functions.h"

namespace Viza::Functions {
namespace {

constexpr std::size_t kLongestSnapshot = 16'384;

EmptyReply Handle(FunctionCall& call, const CoopModeIntermission& asked) {
  if (asked.snapshot.size() > kLongestSnapshot) throw Refused("the snapshot is too long");
  call.log("Intermission of player " + std::to_string(call.account.Player()) + ": " +
           WriteJsonText(asked.snapshot));
  return {};
}
REGISTER_SERVER_FUNCTION(CoopModeIntermission)

}  // namespace
}  // namespace Viza::Functions
