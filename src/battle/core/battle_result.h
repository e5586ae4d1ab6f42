#pragma once

namespace Viza {

class Battle;
class Player;

/// Writes the battle's result to the room's properties. Called on the client that ends the battle.
void SendBattleResult(Battle& battle, Player& winner, bool isSurrender);

}  // namespace Viza
