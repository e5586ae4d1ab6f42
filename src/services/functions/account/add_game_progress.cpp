#include "rules/quests/quest_types.h"
#include "services/functions/server_functions.h"

namespace Viza {
namespace {

struct Parameters {
  ProgressType reqProgressType{};
  std::int64_t reqCount = 0;
};
BOOST_DESCRIBE_STRUCT(Parameters, (), (reqProgressType, reqCount))

/// Clients report a change of nickname, which was counted when it was bought. All else is counted where it
/// happens, and nobody's word is taken for it.
JsonObject AddGameProgress(FunctionCall&, const Parameters& parameters) {
  if (parameters.reqProgressType != ProgressType::NicknameChanged)
    throw Refused("this progress is not reported by clients");
  return {};
}
SERVER_FUNCTION(addGameProgress, AddGameProgress)

}  // namespace
}  // namespace Viza
