#include "records/functions/tickets.h"
#include "records/player_keys.h"
#include "services/functions/tickets.h"

namespace Viza::Functions {
namespace {

RenewTicketsReply Handle(FunctionCall& call, const RenewTickets&) {
  const InventoryTicket tickets = ReadTickets(call);
  call.account.Write(PlayerDataKey::ticket, tickets);
  return {tickets};
}
REGISTER_SERVER_FUNCTION(RenewTickets)

}  // namespace
}  // namespace Viza::Functions
