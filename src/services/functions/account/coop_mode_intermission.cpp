#include "engine/log.h"
#include "services/functions/server_functions.h"

namespace Viza {
namespace {

constexpr std::size_t kLongestSnapshot = 16'384;

struct Parameters {
  std::string snapshot;
};
BOOST_DESCRIBE_STRUCT(Parameters, (), (snapshot))

/// Keeps the state of a battle between two waves in the log, to look into complaints.
JsonObject CoopModeIntermission(FunctionCall& call, const Parameters& parameters) {
  if (parameters.snapshot.size() > kLongestSnapshot) throw Refused("the snapshot is too long");
  Log("Intermission of player " + std::to_string(call.account.Player()) + ": " +
      WriteJsonText(parameters.snapshot));
  return {};
}
SERVER_FUNCTION(coopModeIntermission, CoopModeIntermission)

}  // namespace
}  // namespace Viza
