#include "engine/log.h"
#include "services/functions/server_functions.h"

namespace Viza {

struct CoopIntermission {
  std::string snapshot;
};
BOOST_DESCRIBE_STRUCT(CoopIntermission, (), (snapshot))

/// Both partners report how they stand in every fifth wave. Like the events of other battles it is only
/// logged.
static JsonObject CoopModeIntermission(FunctionCall&, const CoopIntermission& report) {
  constexpr std::size_t kLongest = 20'000;
  if (report.snapshot.size() > kLongest) throw Refused("too long");
  Log("Co-op intermission: " + WriteJsonText(report.snapshot));
  return {};
}
SERVER_FUNCTION(coopModeIntermission, CoopModeIntermission)

}  // namespace Viza
