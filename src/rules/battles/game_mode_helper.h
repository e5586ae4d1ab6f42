#pragma once
#include <string>
#include <string_view>

#include "rules/battles/battle_types.h"

namespace Viza {

struct ConstantsGeneral;

/// The names of rooms tell the game's mode: "kr-1.2.3-GDWFD001_3-17" is a dungeon with a friend, by region,
/// version, mode with dungeon and level, and the room's own id.
namespace GameModeHelper {

std::string GetRoomNameWF(std::string_view region, std::string_view appVersion, GameMode mode,
                          std::string_view dungeonId, int dungeonLevel, std::string_view roomId);

/// Battle for a name that tells nothing else.
GameMode GetGameModeFromRoomName(std::string_view roomName);
// Whether the name is that of a duel, or a mirror game, with a friend
bool IsBattleWF(std::string_view roomName);
bool IsMirrorWF(std::string_view roomName);
/// The name of a game of any mode with a friend.
bool IsWithFriend(std::string_view roomName);

struct DungeonOfRoom {
  std::string id;  // empty when the room is no dungeon's
  int level = 0;
  bool operator==(const DungeonOfRoom&) const = default;
};
DungeonOfRoom GetDungeonIdFromRoomName(std::string_view roomName);

/// Whether two players defend one path.
constexpr bool IsCoopLike(GameMode mode) { return mode == GameMode::Coop || mode == GameMode::Dungeon; }

// The name of a mode for the play service, which knows no dungeons
std::string_view GetModeForAPI(std::string_view mode);
std::string_view GetModeForAPI(GameMode mode);

/// Whether today's rewards in tickets are used up.
bool IsFullRewardQuorinChestTicket(int rewardAmounts, const ConstantsGeneral& general);

}  // namespace GameModeHelper
}  // namespace Viza
