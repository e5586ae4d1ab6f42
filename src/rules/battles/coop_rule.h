#pragma once

/// The rewards of a co-op game, by the wave that the two players reached.
namespace Viza::CoopRule {

// Default price of a card chest in tickets; the title data can change it.
inline constexpr int CHEST_PER_TICKET = 30;

/// The current price of `count` card chests, in tickets.
int TicketsForChests(int count);

int wonTicket(int wave);
int earnedCrown(int wave);

}  // namespace Viza::CoopRule
