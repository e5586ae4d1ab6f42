#pragma once
#include <any>
#include <map>
#include <string>
#include <string_view>

#include "engine/json.h"
#include "engine/log.h"
#include "engine/world.h"

namespace Viza {

/// Hands described values from one scene to the next: each can be taken out once.
class Bridge {
 public:
  template <class T>
  void Set(std::string_view key, T value) {
    Log("[Bridge] added (" + std::string(key) + ", " + WriteJson(value) + ")");
    _map.insert_or_assign(std::string(key), std::any(std::move(value)));
  }
  /// A value of another type stays where it is.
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

/// What waits for the lobby.
inline const PerWorld<Bridge> lobbyBridge;
inline constexpr std::string_view DontLoadTitleDataKey = "DontLoadTitleData";  // bool: they were just read
inline constexpr std::string_view DungeonResultDataKey = "DungeonResultData";  // QuorinPopupFlow
inline constexpr std::string_view SearchAgainKey = "SearchAgain";  // bool: the opponent has never come
inline constexpr std::string_view BattleMissedKey =
    "BattleMissed";  // string: how it ended without the player
/// bool: the last battle is gone without a result; true when the player has closed the game in it.
inline constexpr std::string_view BattleInterruptedKey = "BattleInterrupted";

/// What waits for a battle that reconnects. string: its room, while the player is asked before closing the
/// game.
inline constexpr std::string_view ClosingKey = "Closing";

}  // namespace Viza
