#pragma once

/// What the wave that two players reached together brings.
namespace Viza::CoopRule {

inline constexpr int CHEST_PER_TICKET = 30;  // tickets for a card chest, unless the title data say otherwise

/// The tickets that card chests cost now.
int TicketsForChests(int count);

int wonTicket(int wave);
int earnedCrown(int wave);

}  // namespace Viza::CoopRule
