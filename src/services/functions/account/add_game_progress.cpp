#include "records/functions/progress.h"
#include "rules/quests/quest_kinds.h"
#include "services/functions/server_functions.h"

namespace Viza::Functions {
namespace {

/// Clients report a change of nickname, which was counted when it was bought. All else is counted where it
/// happens, and nobody's word is taken for it.
NoReply Answer(FunctionCall&, const AddGameProgress& asked) {
  if (asked.reqProgressType != ProgressType::NicknameChanged)
    throw Refused("this progress is not reported by clients");
  return {};
}
ANSWERS(AddGameProgress)

}  // namespace
}  // namespace Viza::Functions
