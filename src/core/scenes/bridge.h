#pragma once
#include <any>
#include <map>
#include <string>
#include <string_view>

#include "engine/json.h"
#include "engine/log.h"
#include "engine/world.h"

namespace Viza {

/// Passes values from one scene to a later one. Each value can be read once.
class Bridge {
 public:
  template <class T>
  void Set(std::string_view key, T value) {
    Log("[Bridge] added (" + std::string(key) + ", " + WriteJson(value) + ")");
    _map.insert_or_assign(std::string(key), std::any(std::move(value)));
  }
  /// Moves the value to `result`. Returns false if it is missing or has another type.
  template <class T>
  bool TryGet(std::string_view key, T& result) {
    result = T();
    const auto found = _map.find(key);
    T* value = found == _map.end() ? nullptr : std::any_cast<T>(&found->second);
    if (!value) return false;
    result = std::move(*value);
    _map.erase(found);
    Log("[Bridge] removed " + std::string(key) + ".");
    return true;
  }

 private:
  std::map<std::string, std::any, std::less<>> _map;
};

/// Passes the values below to the lobby, or to the next battle.
inline const PerWorld<Bridge> lobbyBridge;
// bool: whether the title data has just been loaded
inline constexpr std::string_view DontLoadTitleDataKey = "DontLoadTitleData";
// QuorinPopupFlow: the dungeon that was played
inline constexpr std::string_view DungeonResultDataKey = "DungeonResultData";
// bool: whether to search for a battle again, because the last one didn't begin
inline constexpr std::string_view SearchAgainKey = "SearchAgain";
// string: a message about a battle that ended or was interrupted without the player
inline constexpr std::string_view MissedBattleMessageKey = "BattleMissed";

/// Set if a battle's scene is closed while it asks the player whether to close the game. After a
/// reconnection, the battle's new scene asks again. string: the battle's room.
inline constexpr std::string_view CloseQuestionRoomKey = "Closing";

}  // namespace Viza
