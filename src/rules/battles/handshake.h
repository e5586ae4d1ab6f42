#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "online/rooms/room_value.h"
#include "rules/constants/battle.h"

/// How two clients prepare for a battle: each publishes its progress in its member's properties and waits for
/// the other. The server uses the same rules: it refuses other steps, and finds out which player delays the
/// other.
namespace Viza::HandshakeRule {

/// Whether the member has no properties left whose `Handshake` value is `AwaitRemoval` or higher.
bool IsCleared(const RoomTable& member);
/// Whether the member's properties meet the conditions of `Handshake::AwaitStartValue`, `AwaitAnyValue` and
/// `AwaitAbsence`.
bool IsInited(const RoomTable& member, int startHP = Constants::initialPlayerHP);

/// The levels in the property `initLevel`: the player is in the room, both players have removed their old
/// properties, both have published the new ones.
struct Level {
  enum { Entered, Cleared, Published };
};

/// Returns the text of the property `initLevel`.
std::string MakeInitLevelText(std::int32_t roomHash, int level);
/// Returns the level from a text of MakeInitLevelText(), or `Entered` if the text is from another room.
int ParseInitLevel(std::string_view text, std::int32_t roomHash);

/// How many of the five steps the member has completed: cleared, level `Cleared`, initialised, level
/// `Published`, ready. Each step waits for the other player's previous one, so they are never two steps
/// apart.
int CountCompletedSteps(const RoomTable& member, std::int32_t roomHash);

}  // namespace Viza::HandshakeRule
