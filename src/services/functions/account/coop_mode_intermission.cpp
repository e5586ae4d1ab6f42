#include "records/functions/account.h"
#include "services/functions/server_functions.h"

namespace Viza::Functions {
namespace {

constexpr std::size_t kLongestSnapshot = 16'384;

NoReply Answer(FunctionCall& call, const CoopModeIntermission& asked) {
  if (asked.snapshot.size() > kLongestSnapshot) throw Refused("the snapshot is too long");
  call.log("Intermission of player " + std::to_string(call.account.Player()) + ": " +
           WriteJsonText(asked.snapshot));
  return {};
}
ANSWERS(CoopModeIntermission)

}  // namespace
}  // namespace Viza::Functions
