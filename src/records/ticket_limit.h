#pragma once

namespace Viza {

struct InventoryTicket;

/// How much of the day's limit of tickets is used up. It begins anew with the day, also before the account says
/// so.
int RewardsToday(const InventoryTicket& tickets, int now);

}  // namespace Viza
