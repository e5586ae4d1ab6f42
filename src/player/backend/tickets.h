#pragma once

namespace Viza {

struct InventoryTicket;

/// Take over what the server counts. It has counted what was changed here since the last read, so that goes.
void TakeTickets(const InventoryTicket& tickets);
void TakeCoopAdmission(int count);
void TakeDungeonHearts(int count);

}  // namespace Viza
