#pragma once

namespace Viza {

class Battle;
class Player;
class RoomTable;

/// How the battle ended, as the first of the two clients has told the room; null until then.
const RoomTable* RoomResult();
/// Whether a result names this side the winner.
bool HasWon(const Player& side, const RoomTable& result);
/// Whether partners have cleared their dungeon. With waves to come they have not, though their kings stand.
bool HasClearedDungeon(const Battle& battle, const RoomTable& result);

}  // namespace Viza
