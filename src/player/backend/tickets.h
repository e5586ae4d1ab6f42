#pragma once

namespace Viza {

struct InventoryTicket;

/// These store the numbers received from the server, and clear the local changes, which those numbers already
/// include.
void SetTickets(const InventoryTicket& tickets);
void SetCoopAdmission(int count);
void SetDungeonHearts(int count);

}  // namespace Viza
