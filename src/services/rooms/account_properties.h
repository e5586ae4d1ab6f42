#pragma once
#include "online/rooms/room_value.h"
#include "rules/battles/battle_types.h"

namespace Viza {

class Account;

// Before a battle, each client publishes its player's name, record and towers as properties of its room
// member. The other client trusts them, so the server corrects them first.

/// Whether a change of a member's properties contains values that must match the account.
bool HasAccountValues(const RoomTable& change);
/// Corrects the values in `change` that must match the account. Also adds corrections for values that the
/// member has published before. In a mirror game whose room has a deck, the towers are those of that deck.
void CorrectMemberProperties(const Account& account, GameMode mode, const RoomTable& room,
                             const RoomTable& member, RoomTable& change);

}  // namespace Viza
