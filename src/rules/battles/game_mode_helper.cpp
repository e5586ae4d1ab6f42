#include "rules/battles/game_mode_helper.h"

#include "rules/title_data.h"

namespace Viza::GameModeHelper {

std::string GetRoomNameWF(std::string_view region, std::string_view appVersion, GameMode mode,
                          std::string_view dungeonId, int dungeonLevel, std::string_view roomId) {
  return RoomName{.region = std::string(region),
                  .version = std::string(appVersion),
                  .mode = mode,
                  .dungeon = {std::string(dungeonId), dungeonLevel},
                  .isWithFriend = true,
                  .code = std::string(roomId)}
      .ToString();
}

GameMode GetGameModeFromRoomName(std::string_view roomName) { return RoomName::Parse(roomName).mode; }
DungeonSelection GetDungeonIdFromRoomName(std::string_view roomName) {
  return RoomName::Parse(roomName).dungeon;
}
bool IsBattleWF(std::string_view roomName) { return RoomName::Parse(roomName).IsFriendlyDuel(); }
bool IsWithFriend(std::string_view roomName) { return RoomName::Parse(roomName).isWithFriend; }

std::string_view GetBattleScene(GameMode mode) {
  switch (mode) {
    case GameMode::Coop:
      return "CoopScene";
    case GameMode::Mirror:
      return "MirrorScene";
    case GameMode::Dungeon:
      return "DungeonScene";
    default:
      return "BattleScene";
  }
}

std::string_view GetModeForAPI(std::string_view mode) {
  return mode == NameOf(GameMode::Dungeon) ? NameOf(GameMode::Coop) : mode;
}
std::string_view GetModeForAPI(GameMode mode) { return GetModeForAPI(NameOf(mode)); }

bool IsFullRewardQuorinChestTicket(int ticketsWonToday, const ConstantsGeneral& general) {
  return ticketsWonToday >= general.mrtpd;
}
}  // namespace Viza::GameModeHelper
