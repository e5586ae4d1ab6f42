#pragma once

namespace Viza {
struct Garage;
}

/// Calculates the tickets and crowns that a player wins in a co-op game, from the last wave reached. Also
/// contains the price of chests in tickets.
namespace Viza::CoopRule {

// Default price of a card chest in tickets; the title data can change it.
inline constexpr int CHEST_PER_TICKET = 30;

/// The price of `count` card chests, in tickets.
int GetChestPriceInTickets(const Garage& garage, int count);

int wonTicket(int wave);
int earnedCrown(int wave);

}  // namespace Viza::CoopRule
