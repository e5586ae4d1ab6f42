#include "records/functions/progress.h"
#include "rules/quests/quest_kinds.h"
#include "services/functions/server_functions.h"

namespace Viza::Functions {
namespace {

/// Accepts only the report that the nickname has changed, and does nothing with it: the server counts all
/// progress itself.
EmptyReply Handle(FunctionCall&, const AddGameProgress& request) {
  if (request.reqProgressType != ProgressType::NicknameChanged)
    throw Refused("clients can't report this progress");
  return {};
}
REGISTER_SERVER_FUNCTION(AddGameProgress)

}  // namespace
}  // namespace Viza::Functions
