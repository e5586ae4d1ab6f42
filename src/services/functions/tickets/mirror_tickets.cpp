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
MirrorTicketReply PayForMirrorGame(FunctionCall& call, F&& pay) {
  if (HasUnusedMirrorTicket(call.account)) return {.paid = false};
  pay();
  call.account.Write(kUnusedMirrorTicketKey, true);
  return {};
}

MirrorTicketReply Handle(FunctionCall& call, const ConsumeMirrorTicket&) {
  return PayForMirrorGame(call, [&] { PayTicket(call, &InventoryTicket::MirrorMode, 1); });
}
REGISTER_SERVER_FUNCTION(ConsumeMirrorTicket)

MirrorTicketReply Handle(FunctionCall& call, const MirrorModeTicketBuyAndUse&) {
  return PayForMirrorGame(call,
                          [&] { Pay(call, PriceType::Diamond, Constants::randomMirrorModeTicketDiaPrice); });
}
REGISTER_SERVER_FUNCTION(MirrorModeTicketBuyAndUse)

EmptyReply Handle(FunctionCall& call, const ReturnMirrorTicket&) {
  if (!TryRefundUnusedMirrorTicket(call)) throw Refused(std::string(kNoTicketInUse));
  return {};
}
REGISTER_SERVER_FUNCTION(ReturnMirrorTicket)

}  // namespace
}  // namespace Viza::Functions
