#include "records/functions/tickets.h"
#include "rules/constants/lobby.h"
#include "services/functions/grants.h"
#include "services/functions/tickets.h"

// A mirror game takes its ticket before an opponent is looked for. When there is none, the ticket comes back.

namespace Viza::Functions {
namespace {

NoReply Answer(FunctionCall& call, const ConsumeMirrorTicket&) {
  PayTicket(call, &InventoryTicket::MirrorMode, 1);
  call.account.Write(kOpenMirrorTicket, true);
  return {};
}
ANSWERS(ConsumeMirrorTicket)

NoReply Answer(FunctionCall& call, const MirrorModeTicketBuyAndUse&) {
  Pay(call, PriceType::Diamond, Constants::randomMirrorModeTicketDiaPrice);
  call.account.Write(kOpenMirrorTicket, true);
  return {};
}
ANSWERS(MirrorModeTicketBuyAndUse)

NoReply Answer(FunctionCall& call, const ReturnMirrorTicket&) {
  if (!call.account.Read<bool>(kOpenMirrorTicket)) throw Refused("no ticket is in use");
  call.account.Write(kOpenMirrorTicket, false);
  Credit(call, {.mirrorTicket = 1});
  return {};
}
ANSWERS(ReturnMirrorTicket)

}  // namespace
}  // namespace Viza::Functions
