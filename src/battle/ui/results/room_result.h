#pragma once

namespace Viza {

class RoomTable;

/// How the battle ended, as one of the two clients has told the room; null until then.
const RoomTable* RoomResult();
/// Whether the local player is the one that a result names the winner.
bool IsLocalWin(const RoomTable& result);

}  // namespace Viza
