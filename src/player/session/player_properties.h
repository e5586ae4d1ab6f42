#pragma once
#include <string>
#include <vector>

#include "online/rooms/room.h"
#include "player/session/battle_profile.h"
#include "rules/battles/string_cache.h"
#include "rules/player_types.h"
#include "rules/towers/tower_records.h"

namespace Viza {

/// What a member of a room tells of itself at the start of a battle. During it, each side lives in these
/// properties; StringCache has their names.
namespace PlayerProperties {

/// What an earlier battle has left goes.
void ClearProperties(RoomMember& player);
bool IsCleared(const RoomMember& player);
void InitProperties(RoomMember& player, const BattleProfile& profile);
/// Whether everything is there with its first value.
bool IsInited(const RoomMember& player);
/// Whether the member means the same two players as this client.
bool CheckUserIds(const RoomMember& player);

/// How far the handshake of this room has come: 0 present, 1 both cleared, 2 both ready.
void SetInitLevel(RoomMember& player, int level);
int GetInitLevel(const RoomMember& player);

/// Adds the members of records: "hand0_VizaType", "hand0_ClassLevel" …
void SetCustomProperties(RoomTable& table, const std::vector<HandViza>& hand);
void SetCustomProperties(RoomTable& table, const std::vector<FieldKingTower>& kings);

}  // namespace PlayerProperties
}  // namespace Viza
