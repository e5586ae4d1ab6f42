#pragma once

namespace Viza {

struct InventoryTicket;

/// The number of co-op tickets won today, which is limited. It is 0 on a new day, even if the account still
/// has the old number.
int TicketsWonToday(const InventoryTicket& tickets, int now);

}  // namespace Viza
