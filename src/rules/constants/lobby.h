#pragma once
#include <array>
#include <string_view>

/// Constants of the lobby, such as prices, rewards and limits.
namespace Viza::Constants {

inline constexpr int decksCount = 5;
inline constexpr int MaxCoopHeart = 3;
inline constexpr int CoopTicketDiamondPrice = 15;
inline constexpr int MaxDungeonHeart = 3;
inline constexpr int DungeonHeartDiamondPrice = 15;
// How many times a day players can refresh the daily deals by watching an advertisement.
inline constexpr int DailyShopAdsRefreshLimit = 1;
inline constexpr int minTrophyForGlobalMatch = 0;
inline constexpr int minLeaderboardNumber = 3;
inline constexpr int MAX_BEGINNER_BATTLE_TROPHY = 8000;
inline constexpr int MaxEmoticonEquipSlot = 8;
inline constexpr int EmoticonDiamondPrice = 200;
// The trophy tier that unlocks each place of the daily deals.
inline constexpr std::array dailyDealUnlockTiers{1, 1, 1, 3, 6, 9};
// A player whose nickname is shorter doesn't have a name yet.
inline constexpr std::size_t kMinNicknameLength = 2;
// Percentage points by which a rank in the daily league changes the prizes of the player's next leagues.
// Indexed by rank; ranks above 10 use the last value.
inline constexpr std::array battleArenaBoostAddPerRank{0, 5, 2, 1, 0, 0, -2, -2, -2, -2, -2};

inline constexpr int CreateClanCost = 20000;
inline constexpr int MaxClanMembers = 40;
inline constexpr int ClanNameCharacterLimit = 20;
inline constexpr int ClanNoticeCharacterLimit = 200;

// Mirror mode with random decks

inline constexpr int randomMirrorModeShuffleTime = 5;  // seconds
inline constexpr int randomMirrorModeEntranceFee = 1;
inline constexpr int randomMirrorModeTicketDiaPrice = 10;
inline constexpr int randomMirrorModePrizeDiamonds = 20;
inline constexpr int randomMirrorModeTowerClassLevel = 1;
inline constexpr int randomMirrorModeKingTowerClassLevel = 1;
inline constexpr int randomMirrorModeDeckCriticalDamage = 500;

// Boosts, the support package and the hint in the list of dungeons

inline constexpr std::string_view BATTLEBOOST_NEXTTIMESTAMP_PREFS_KEY = "battleBoostNextTimestampPrefsKey";
inline constexpr std::string_view BATTLEBOOST_TRIGGERED_PREFS_KEY = "battleBoostTriggeredPrefsKey";
inline constexpr double battleBoostCooltimeHours = 0.25;
inline constexpr int battleBoostMultiplyFactor = 2;
inline constexpr std::string_view WINNERBOOST_NEXTTIMESTAMP_PREFS_KEY = "winnerBoostNextTimestampPrefsKey";
inline constexpr std::string_view WINNERBOOST_TRIGGERED_PREFS_KEY = "winnerBoostTriggeredPrefsKey";
inline constexpr double winnerBoostCooltimeHours = 0.25;
inline constexpr std::string_view SUPPORTPACKAGELEGEND1_NEXTTIMESTAMP_PREFS_KEY =
    "supportPackageLegend1NextTimestampPrefsKey";
inline constexpr double supportPackageLegend1CooltimeHours = 18.0;
inline constexpr std::string_view DUNGEONBUBBLE_NEXTTIMESTAMP_PREFS_KEY =
    "dungeonBubbleNextTimestampPrefsKey";
inline constexpr std::string_view DUNGEONBUBBLE_TRIGGERED_PREFS_KEY = "dungeonBubbleTriggeredPrefsKey";
inline constexpr double dungeonBubbleCooltimeHours = 0.25;

}  // namespace Viza::Constants
