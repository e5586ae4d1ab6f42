#pragma once
#include <string>
#include <string_view>

#include "rules/battles/room_name.h"

namespace Viza {

struct ConstantsGeneral;

namespace GameModeHelper {

std::string GetRoomNameWF(std::string_view region, std::string_view appVersion, GameMode mode,
                          std::string_view dungeonId, int dungeonLevel, std::string_view roomId);
GameMode GetGameModeFromRoomName(std::string_view roomName);
DungeonSelection GetDungeonIdFromRoomName(std::string_view roomName);
// Whether the room is for a game with a friend ("WF"). IsBattleWF only accepts duels.
bool IsBattleWF(std::string_view roomName);
bool IsWithFriend(std::string_view roomName);

/// Whether the players are partners instead of opponents.
constexpr bool IsCoopLike(GameMode mode) { return mode == GameMode::Coop || mode == GameMode::Dungeon; }

/// Returns the name of the scene in which a battle of this mode takes place.
std::string_view GetBattleScene(GameMode mode);

// The mode's name in a bot's requests. Dungeons count as co-op games there.
std::string_view GetModeForAPI(std::string_view mode);
std::string_view GetModeForAPI(GameMode mode);

/// Whether a player who won `ticketsWonToday` tickets today can't win any more until tomorrow.
bool IsFullRewardQuorinChestTicket(int ticketsWonToday, const ConstantsGeneral& general);

}  // namespace GameModeHelper
}  // namespace Viza
