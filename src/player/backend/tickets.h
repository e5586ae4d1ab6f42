#pragma once

namespace Viza {

struct InventoryTicket;

/// These store the numbers received from the server, and clear the local changes, which those numbers already
/// include.
void TakeTickets(const InventoryTicket& tickets);
void TakeCoopAdmission(int count);
void TakeDungeonHearts(int count);

}  // namespace Viza
