#include "services/clans/clans.h"
#include "services/functions/server_functions.h"

namespace Viza {
namespace {

JsonObject Delete(FunctionCall& call, const NoParameters&) {
  Clans(call.account.Storage()).Leave(call.account.Player());
  call.account.Delete();
  return {};
}
SERVER_FUNCTION(delete, Delete)

}  // namespace
}  // namespace Viza
