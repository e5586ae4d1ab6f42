#pragma once
#include "online/rooms/room_value.h"
#include "rules/battles/battle_types.h"

namespace Viza {

class Account;

// At the start of a battle each client publishes its player's name, record and towers as its member's
// properties, and the other client believes them.

/// Whether a change of a member's properties holds any of these.
bool TellsOfAccount(const RoomTable& change);
/// Puts the account's own values in their place; with a mirror deck in the room, the deck is that.
void CorrectPublished(const Account& account, GameMode mode, const RoomTable& room, const RoomTable& member,
                      RoomTable& change);

}  // namespace Viza
