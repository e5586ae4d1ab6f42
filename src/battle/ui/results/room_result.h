#pragma once

namespace Viza {

class Player;
class RoomTable;

/// How the battle ended, as the first of the two clients has told the room; null until then.
const RoomTable* RoomResult();
/// Whether a result names this side the winner.
bool HasWon(const Player& side, const RoomTable& result);

}  // namespace Viza
