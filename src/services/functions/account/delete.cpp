#include "services/functions/server_functions.h"

namespace Viza {
namespace {

JsonObject Delete(FunctionCall& call, const NoParameters&) {
  call.account.Delete();
  return {};
}
SERVER_FUNCTION(delete, Delete)

}  // namespace
}  // namespace Viza
