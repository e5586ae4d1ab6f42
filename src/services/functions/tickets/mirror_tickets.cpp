#include "records/player_keys.h"
#include "rules/constants/lobby.h"
#include "services/functions/grants.h"
#include "services/functions/tickets.h"

// A mirror game takes its ticket before an opponent is looked for. When there is none, the ticket comes back.

namespace Viza {
namespace {

JsonObject ConsumeMirrorTicket(FunctionCall& call, const NoParameters&) {
  PayTicket(call, &InventoryTicket::MirrorMode, 1);
  call.account.Write(kOpenMirrorTicket, true);
  return {};
}
SERVER_FUNCTION(consumeMirrorTicket, ConsumeMirrorTicket)

JsonObject MirrorModeTicketBuyAndUse(FunctionCall& call, const NoParameters&) {
  Pay(call, PriceType::Diamond, Constants::randomMirrorModeTicketDiaPrice);
  call.account.Write(kOpenMirrorTicket, true);
  return {};
}
SERVER_FUNCTION(mirrorModeTicketBuyAndUse, MirrorModeTicketBuyAndUse)

JsonObject ReturnMirrorTicket(FunctionCall& call, const NoParameters&) {
  if (!call.account.Read<bool>(kOpenMirrorTicket)) throw Refused("no ticket is in use");
  call.account.Write(kOpenMirrorTicket, false);
  Credit(call, {.mirrorTicket = 1});
  return {};
}
SERVER_FUNCTION(returnMirrorTicket, ReturnMirrorTicket)

}  // namespace
}  // namespace Viza
