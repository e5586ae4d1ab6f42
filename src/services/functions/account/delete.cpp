#include "records/functions/account.h"
#include "services/clans/clans.h"
#include "services/functions/server_functions.h"

namespace Viza::Functions {
namespace {

NoReply Answer(FunctionCall& call, const Delete&) {
  if (Clans(call.account.Storage()).PlaceOf(call.account.Player()))
    throw Refused("the player must leave the clan first");
  call.account.Delete();
  return {};
}
ANSWERS(Delete)

}  // namespace
}  // namespace Viza::Functions
