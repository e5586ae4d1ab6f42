#pragma once
#include <string>
#include <string_view>

#include "rules/battles/room_name.h"

namespace Viza {

struct ConstantsGeneral;

/// Small questions about modes. What they say of a room's name is what RoomName reads.
namespace GameModeHelper {

std::string GetRoomNameWF(std::string_view region, std::string_view appVersion, GameMode mode,
                          std::string_view dungeonId, int dungeonLevel, std::string_view roomId);
GameMode GetGameModeFromRoomName(std::string_view roomName);
DungeonOfRoom GetDungeonIdFromRoomName(std::string_view roomName);
// Whether the name is that of a duel, a mirror game, or a game of any mode with a friend
bool IsBattleWF(std::string_view roomName);
bool IsMirrorWF(std::string_view roomName);
bool IsWithFriend(std::string_view roomName);

/// Whether two players defend one path.
constexpr bool IsCoopLike(GameMode mode) { return mode == GameMode::Coop || mode == GameMode::Dungeon; }

// The name of a mode for the play service, which knows no dungeons
std::string_view GetModeForAPI(std::string_view mode);
std::string_view GetModeForAPI(GameMode mode);

/// Whether today's rewards in tickets are used up.
bool IsFullRewardQuorinChestTicket(int rewardAmounts, const ConstantsGeneral& general);

}  // namespace GameModeHelper
}  // namespace Viza
