#include "records/player_keys.h"
#include "services/functions/tickets.h"

namespace Viza {
namespace {

JsonObject RenewTickets(FunctionCall& call, const NoParameters&) {
  const InventoryTicket tickets = ReadTickets(call);
  call.account.Write(PlayerDataKey::ticket, tickets);
  JsonObject reply;
  reply.Add("userTicket", ToJson(tickets));
  return reply;
}
SERVER_FUNCTION(renewTickets, RenewTickets)

}  // namespace
}  // namespace Viza
