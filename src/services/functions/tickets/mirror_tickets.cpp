#include "records/functions/tickets.h"
#include "rules/constants/lobby.h"
#include "services/functions/grants.h"
#include "services/functions/tickets.h"

// The player pays for a mirror game, with a ticket or diamonds, before the search for an opponent begins. If
// the game doesn't begin, they get a ticket.

namespace Viza::Functions {
namespace {

/// Calls `pay`, unless the player has already paid for a game that hasn't begun.
template <class F>
MirrorEntry Enter(FunctionCall& call, F&& pay) {
  if (HasOpenMirrorTicket(call.account)) return {.paid = false};
  pay();
  call.account.Write(kOpenMirrorTicket, true);
  return {};
}

MirrorEntry Answer(FunctionCall& call, const ConsumeMirrorTicket&) {
  return Enter(call, [&] { PayTicket(call, &InventoryTicket::MirrorMode, 1); });
}
ANSWERS(ConsumeMirrorTicket)

MirrorEntry Answer(FunctionCall& call, const MirrorModeTicketBuyAndUse&) {
  return Enter(call, [&] { Pay(call, PriceType::Diamond, Constants::randomMirrorModeTicketDiaPrice); });
}
ANSWERS(MirrorModeTicketBuyAndUse)

NoReply Answer(FunctionCall& call, const ReturnMirrorTicket&) {
  if (!ReturnOpenMirrorTicket(call)) throw Refused(std::string(kNoTicketWaits));
  return {};
}
ANSWERS(ReturnMirrorTicket)

}  // namespace
}  // namespace Viza::Functions
