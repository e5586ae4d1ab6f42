#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/device/preferences.h"
#include "rules/constants/lobby.h"

namespace Viza {

/// A preference that reads and writes like a variable.
struct IntPreference {
  std::string_view key;
  operator std::int32_t() const { return Preferences::GetInt(key); }
  void operator=(std::int32_t value) const { Preferences::SetInt(key, value); }
};
struct TextPreference {
  std::string_view key;
  operator std::string() const { return Preferences::GetText(key); }
  void operator=(std::string_view value) const { Preferences::SetText(key, value); }
};

/// The same for a number that belongs to the signed-in account: each has its own on this device.
struct AccountPreference {
  std::string_view key;
  operator std::int32_t() const;
  void operator=(std::int32_t value) const;
};

/// Facts that live on the device. Times are Unix seconds; 0 means no wait. How long a wait still takes is
/// told by `SecondsLeft`: one that the calendar's correction has made longer than it ever lasts is over.
namespace Prefs {

/// The last signed-in player, for the support desk before the next sign-in.
struct CachedPlayer {
  static constexpr TextPreference PlayFabId{"cachedPlayerPlayerIdPrefsKey"};
  static constexpr TextPreference PlatformId{"cachedPlayerPlatformIdPrefsKey"};
  static constexpr TextPreference Nickname{"cachedPlayerNicknamePrefsKey"};
  static constexpr TextPreference Tier{"cachedPlayerTierPrefsKey"};
  static constexpr TextPreference Trophy{"cachedPlayerTrophyPrefsKey"};
  static constexpr TextPreference Coins{"cachedPlayerCoinsPrefsKey"};
  static constexpr TextPreference Diamonds{"cachedPlayerDiamondsPrefsKey"};

  static void Cache(std::string_view playFabId, std::string_view platformId, std::string_view nickname,
                    std::int32_t tier, std::int32_t trophy, std::int32_t coins, std::int32_t diamonds);
};

/// The accounts that were opened in this folder, at whatever services: their ids, the last one first, with
/// spaces between.
inline constexpr TextPreference OpenedAccounts{"OpenedAccounts"};

/// The tappable hint of the dungeon screens.
struct DungeonBubble {
  static constexpr AccountPreference NextTimestamp{Constants::DUNGEONBUBBLE_NEXTTIMESTAMP_PREFS_KEY};
  static bool IsEnable();
  static void ClearAndReset();
  static void Reset() { NextTimestamp = 0; }
};

/// The offer of a legend tower after a battle.
struct SupportPackageLegend1 {
  static constexpr AccountPreference NextTimestamp{Constants::SUPPORTPACKAGELEGEND1_NEXTTIMESTAMP_PREFS_KEY};
  static std::int32_t SecondsLeft();
  static void ClearAndReset();
};

/// When the consolation for lost duels was offered that the player has seen. One that never reached him, or
/// that he couldn't take, isn't among them.
inline constexpr AccountPreference SeenSupport{"SeenSupport"};

/// The boost that a winner may take. Its wait begins in the lobby.
struct WinnerBoost {
  static constexpr AccountPreference Triggered{Constants::WINNERBOOST_TRIGGERED_PREFS_KEY};
  static bool IsTriggered() { return Triggered > 0; }
  static constexpr AccountPreference NextTimestamp{Constants::WINNERBOOST_NEXTTIMESTAMP_PREFS_KEY};
  static std::int32_t SecondsLeft();
  static void ClearAndReset();
  static void Reset();
};

// Progress of quests that only the device counts, by their types' names.
inline constexpr AccountPreference TryBattleBoost{"TryBattleBoost"};      // 1 once an ad buff was activated
inline constexpr AccountPreference EquipNormalTower{"EquipNormalTower"};  // towers put into the deck

/// Features that have opened while the lobby had no time to show them: a bit for each SealedContentsTypes.
inline constexpr AccountPreference ContentsToAnnounce{"ContentsToAnnounce"};

}  // namespace Prefs

namespace PrefsHelper {
/// After the account was reset or deleted: what belongs to its progress goes.
void ResetPrefs();
/// Once, at the start: what was counted before accounts were told apart belongs to the player who was here
/// last.
void TakeOverOldCounts();
}  // namespace PrefsHelper

}  // namespace Viza
