#pragma once
#include <string>
#include <vector>

#include "online/rooms/room.h"
#include "player/session/battle_profile.h"
#include "rules/battles/string_cache.h"
#include "rules/player_types.h"
#include "rules/towers/tower_records.h"

namespace Viza {

/// The properties that a member of a room publishes at the start of a battle. During the battle, they contain
/// the state of the member's side. StringCache defines them.
namespace PlayerProperties {

/// Resets the values of an earlier battle.
void ClearProperties(RoomMember& player);
bool IsCleared(const RoomMember& player);
void InitProperties(RoomMember& player, const BattleProfile& profile);
/// Whether the member's properties are ready for a new battle. `Handshake` lists the conditions.
bool IsInited(const RoomMember& player);
/// Whether the member has published the ids of the two players who are in the room.
bool CheckUserIds(const RoomMember& player);

/// The member's progress in the handshake of this room: 0 after entering, 1 once both members have cleared
/// their properties, 2 once both have published new ones.
void SetInitLevel(RoomMember& player, int level);
int GetInitLevel(const RoomMember& player);

/// Adds an entry for each field of the records. The keys are like "hand0_ClassLevel" and "king0_ClassLevel".
void SetCustomProperties(RoomTable& table, const std::vector<HandViza>& hand);
void SetCustomProperties(RoomTable& table, const std::vector<FieldKingTower>& kings);

}  // namespace PlayerProperties
}  // namespace Viza
