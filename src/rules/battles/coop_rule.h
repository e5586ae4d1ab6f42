#pragma once

/// What the wave that two players reached together brings.
namespace Viza::CoopRule {

inline constexpr int CHEST_PER_TICKET = 30;  // tickets for a card chest

int wonTicket(int wave);
int earnedCrown(int wave);

}  // namespace Viza::CoopRule
