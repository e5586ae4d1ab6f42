#include "records/functions/account.h"
#include "services/clans/clans.h"
#include "services/functions/server_functions.h"

namespace Viza::Functions {
namespace {

EmptyReply Handle(FunctionCall& call, const Delete&) {
  if (Clans(call.account.GetDatabase()).FindMembership(call.account.PlayerId()))
    throw Refused("the player must leave the clan first");
  call.account.Delete();
  return {};
}
REGISTER_SERVER_FUNCTION(Delete)

}  // namespace
}  // namespace Viza::Functions
