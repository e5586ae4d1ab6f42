#pragma once

namespace Viza {

class Battle;
class Player;

/// Tells both clients how the battle has ended. The client that ends it does so.
void WriteResult(Battle& battle, Player& winner, bool isSurrender);

}  // namespace Viza
