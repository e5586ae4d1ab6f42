#pragma once

namespace Viza {

struct InventoryTicket;

/// These store the counts of the server. Its counts include the local changes since the last read, so those
/// are cleared.
void TakeTickets(const InventoryTicket& tickets);
void TakeCoopAdmission(int count);
void TakeDungeonHearts(int count);

}  // namespace Viza
