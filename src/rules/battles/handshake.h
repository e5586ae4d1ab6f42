#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "online/rooms/room_value.h"
#include "rules/constants/battle.h"

/// How two players get ready for a battle, each by what the other's member tells. The services follow it too,
/// and know by it who lets the other wait.
namespace Viza::HandshakeRule {

/// Nothing of an earlier battle is left.
bool IsCleared(const RoomTable& member);
/// Everything is there with its first value.
bool IsInited(const RoomTable& member, int startHP = Constants::initialPlayerHP);

/// How far the member says that he is: 0 present, 1 both cleared, 2 both ready.
std::string InitLevel(std::int32_t roomHash, int level);
/// A level from another room counts as none.
int ReadInitLevel(std::string_view told, std::int32_t roomHash);

/// How many steps the member has gone, of five: cleared, level 1, inited, level 2, ready. Each waits for the
/// other's last one, so that an honest one is never two steps ahead. Whoever says what no step leaves is at
/// 0.
int StepOf(const RoomTable& member, std::int32_t roomHash);

}  // namespace Viza::HandshakeRule
