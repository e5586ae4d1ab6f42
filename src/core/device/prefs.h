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

/// Like IntPreference, but reads and writes the value of the signed-in account. Each account has its own on
/// this device.
struct AccountPreference {
  std::string_view key;
  operator std::int32_t() const;
  void operator=(std::int32_t value) const;
};

/// Values stored on this device. `NextTimestamp` is the end of a wait in Unix seconds, or 0. `SecondsLeft`
/// returns 0 if more than the full wait would be left, as happens after a correction of the clock.
namespace Prefs {

/// Data about the last signed-in player. For example, the support desk receives it until the player's data is
/// loaded.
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

/// The ids of the accounts that were last opened from this data folder, on any server, the latest first.
/// Separated by spaces.
inline constexpr TextPreference OpenedAccounts{"OpenedAccounts"};

/// The hint in the list of dungeons. A tap hides it for a while.
struct DungeonBubble {
  static constexpr AccountPreference NextTimestamp{Constants::DUNGEONBUBBLE_NEXTTIMESTAMP_PREFS_KEY};
  static bool IsEnable();
  static void ClearAndReset();
  static void Reset() { NextTimestamp = 0; }
};

/// The offer of a legend tower after a lost duel.
struct SupportPackageLegend1 {
  static constexpr AccountPreference NextTimestamp{Constants::SUPPORTPACKAGELEGEND1_NEXTTIMESTAMP_PREFS_KEY};
  static std::int32_t SecondsLeft();
  static void ClearAndReset();
};

/// `activatedAt` of the last support deal that the player has seen. Reset to 0 when the player claims the
/// deal. So the deal is offered again if the claim fails.
inline constexpr AccountPreference SeenSupportDealActivatedAt{"SeenSupport"};

/// The boost that is offered to a winner. After its use, the wait for the next one begins when the lobby
/// opens.
struct WinnerBoost {
  static constexpr AccountPreference Triggered{Constants::WINNERBOOST_TRIGGERED_PREFS_KEY};
  static bool IsTriggered() { return Triggered > 0; }
  static constexpr AccountPreference NextTimestamp{Constants::WINNERBOOST_NEXTTIMESTAMP_PREFS_KEY};
  static std::int32_t SecondsLeft();
  static void ClearAndReset();
  static void Reset();
};

// Progress of quests that is only counted on this device. The keys are the names of the quest types.
inline constexpr AccountPreference TryBattleBoost{"TryBattleBoost"};  // 1 once an ad buff was activated
// The number of towers put into the deck while a quest of this type was current.
inline constexpr AccountPreference EquipNormalTower{"EquipNormalTower"};

}  // namespace Prefs

namespace PrefsHelper {
/// Resets the signed-in account's values, except for SupportPackageLegend1, after the account was reset or
/// deleted.
void ResetPrefs();
}  // namespace PrefsHelper

}  // namespace Viza
