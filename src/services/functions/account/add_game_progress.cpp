#include "records/functions/progress.h"
#include "rules/quests/quest_kinds.h"
#include "services/functions/server_functions.h"

namespace Viza::Functions {
namespace {

/// The only progress that clients may report is a change of nickname, which was already counted when it was
/// bought. The server counts everything else itself.
NoReply Answer(FunctionCall&, const AddGameProgress& asked) {
  if (asked.reqProgressType != ProgressType::NicknameChanged)
    throw Refused("this progress is not reported by clients");
  return {};
}
ANSWERS(AddGameProgress)

}  // namespace
}  // namespace Viza::Functions
