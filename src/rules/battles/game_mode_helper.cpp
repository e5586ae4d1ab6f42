#include "rules/battles/game_mode_helper.h"

#include "engine/format.h"
#include "engine/read_number.h"
#include "rules/title_data.h"

namespace Viza::GameModeHelper {

namespace {

constexpr char ROOMNAME_DELIMITER = '-';
constexpr char ROOMNAME_2ND_DELIMITER = '_';
constexpr std::string_view ROOMNAME_COOP_QUICKJOIN = "GC";
constexpr std::string_view ROOMNAME_MIRROR_QUICKJOIN = "GM";
constexpr std::string_view ROOMNAME_DUNGEON_QUICKJOIN = "GD";
constexpr std::string_view ROOMNAME_BATTLE_WITH_FRIEND = "GBWF";
constexpr std::string_view ROOMNAME_COOP_WITH_FRIEND = "GCWF";
constexpr std::string_view ROOMNAME_MIRROR_WITH_FRIEND = "GMWF";
constexpr std::string_view ROOMNAME_DUNGEON_WITH_FRIEND = "GDWF";

/// Cuts the text up to the delimiter off; without one, all of it.
std::string_view TakePart(std::string_view& text, char delimiter) {
  const std::size_t end = std::min(text.find(delimiter), text.size());
  const std::string_view part = text.substr(0, end);
  text.remove_prefix(std::min(end + 1, text.size()));
  return part;
}

/// The third part of the name; empty when there is none.
std::string_view ModeTagOf(std::string_view roomName) {
  TakePart(roomName, ROOMNAME_DELIMITER);
  TakePart(roomName, ROOMNAME_DELIMITER);
  return TakePart(roomName, ROOMNAME_DELIMITER);
}

std::string TagWithFriend(GameMode mode, std::string_view dungeonId, int dungeonLevel) {
  switch (mode) {
    case GameMode::Coop:
      return std::string(ROOMNAME_COOP_WITH_FRIEND);
    case GameMode::Mirror:
      return std::string(ROOMNAME_MIRROR_WITH_FRIEND);
    case GameMode::Dungeon:
      return Format("{0}{1}_{2}", ROOMNAME_DUNGEON_WITH_FRIEND, dungeonId, dungeonLevel);
    default:
      return std::string(ROOMNAME_BATTLE_WITH_FRIEND);
  }
}

}  // namespace

std::string GetRoomNameWF(std::string_view region, std::string_view appVersion, GameMode mode,
                          std::string_view dungeonId, int dungeonLevel, std::string_view roomId) {
  return Format("{0}-{1}-{2}-{3}", region, appVersion, TagWithFriend(mode, dungeonId, dungeonLevel), roomId);
}

GameMode GetGameModeFromRoomName(std::string_view roomName) {
  const std::string_view tag = ModeTagOf(roomName);
  if (tag.starts_with(ROOMNAME_MIRROR_QUICKJOIN)) return GameMode::Mirror;
  if (tag.starts_with(ROOMNAME_COOP_QUICKJOIN)) return GameMode::Coop;
  if (tag.starts_with(ROOMNAME_DUNGEON_QUICKJOIN)) return GameMode::Dungeon;
  return GameMode::Battle;
}

bool IsBattleWF(std::string_view roomName) {
  return roomName.find(ROOMNAME_BATTLE_WITH_FRIEND) != std::string_view::npos;
}

bool IsMirrorWF(std::string_view roomName) {
  return ModeTagOf(roomName).starts_with(ROOMNAME_MIRROR_WITH_FRIEND);
}

bool IsWithFriend(std::string_view roomName) { return ModeTagOf(roomName).substr(0, 4).ends_with("WF"); }

DungeonOfRoom GetDungeonIdFromRoomName(std::string_view roomName) {
  std::string_view tag = ModeTagOf(roomName);
  if (tag.starts_with(ROOMNAME_DUNGEON_WITH_FRIEND))
    tag.remove_prefix(ROOMNAME_DUNGEON_WITH_FRIEND.size());
  else if (tag.starts_with(ROOMNAME_DUNGEON_QUICKJOIN))
    tag.remove_prefix(ROOMNAME_DUNGEON_QUICKJOIN.size());
  else
    return {};
  DungeonOfRoom dungeon{std::string(TakePart(tag, ROOMNAME_2ND_DELIMITER))};
  if (const auto level = ReadNumber<int>(TakePart(tag, ROOMNAME_2ND_DELIMITER))) dungeon.level = *level;
  return dungeon;
}

std::string_view GetModeForAPI(std::string_view mode) {
  return mode == NameOf(GameMode::Dungeon) ? NameOf(GameMode::Coop) : mode;
}
std::string_view GetModeForAPI(GameMode mode) { return GetModeForAPI(NameOf(mode)); }

bool IsFullRewardQuorinChestTicket(int rewardAmounts, const ConstantsGeneral& general) {
  return rewardAmounts >= general.mrtpd;
}
}  // namespace Viza::GameModeHelper
