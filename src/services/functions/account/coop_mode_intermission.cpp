#include "records/functions/account.h"
#include "services/functions/server_functions.h"

namespace Viza::Functions {
namespace {

constexpr std::size_t kMaxSnapshotLength = 16'384;

EmptyReply Handle(FunctionCall& call, const CoopModeIntermission& request) {
  if (request.snapshot.size() > kMaxSnapshotLength) throw Refused("the snapshot is too long");
  call.log("Intermission of player " + std::to_string(call.account.PlayerId()) + ": " +
           WriteJsonText(request.snapshot));
  return {};
}
REGISTER_SERVER_FUNCTION(CoopModeIntermission)

}  // namespace
}  // namespace Viza::Functions
