#include "records/functions/account.h"
#include "services/clans/clans.h"
#include "services/functions/server_functions.h"

namespace Viza::Functions {
namespace {

NoReply Answer(FunctionCall& call, const Delete&) {
  Clans(call.account.Storage()).Leave(call.account.Player());
  call.account.Delete();
  return {};
}
ANSWERS(Delete)

}  // namespace
}  // namespace Viza::Functions
