#pragma once
#include <array>
#include <cstdint>
#include <limits>
#include <string_view>

#include "engine/world.h"
#include "rules/push_schedule.h"

/// The game's fixed settings. What may change without a new build is title data. Times in seconds.
namespace Viza::Constants {

// Network and online play

inline constexpr float homeSceneLoadingTimeLimit = 60.0f;
inline constexpr float KeepAliveInBackground = 6.0f;   // of the realtime connection
inline constexpr int PhotonRoomPlayerTtl = 3'600'000;  // ms that a player who left stays in a room
inline constexpr int PhotonEmptyRoomTtl = 300'000;     // ms that an empty room stays
inline constexpr float networkLerpTime = 0.2f;         // smooths positions that come from the other client
inline constexpr int limitMasterSlaveRTTGap = 500;     // ms; a larger gap of the pings is a bad sample
inline constexpr int masterHighRTTCountLimit = 60;     // after more bad samples the master hands over
inline constexpr int pauseSecMasterSwitch = 3;
inline constexpr int pauseResonMasterSwitch = 20;  // the code of that pause
inline constexpr float maxDiffTimeBetweenMasterSlave = 1.5f;
inline constexpr float retryCreatingPlayerData = 5.0f;
inline constexpr int sendWebRequestTimeout = 5;
inline constexpr float maxConnectWaitingTimeForJoinGame = 2.5f;
inline constexpr std::string_view customRegionForIOSReview = "kr";
inline constexpr float maxWaitingTimeForJustCreatedRoom = 1.0f;
inline constexpr float maxWaitingTimeForRoomCreaterWhenNewRoomCreated = 3.5f;
inline constexpr int backgroundTimeLimitForReloading = 1800;  // away for longer, the lobby starts anew
inline constexpr float friendRoomJoinRetryInterval = 1.5f;
inline constexpr int maxFriendRoomJoinRetryCount = 15;
inline constexpr int maxClanRoomJoinRetryCount = 2;
inline constexpr int maxRejoinRetryCount = 7;
inline constexpr std::uint8_t maxPlayerCount = 2;  // in a room
inline constexpr float intervalRequestBotRejoin = 10.0f;

// Field, decks and hand

inline constexpr int vizaFieldRow = 3;
inline constexpr int vizaFieldColumn = 6;
inline constexpr int vizaFieldColumnForBattle = 5;  // in a duel
inline constexpr int vizaFieldRowForKingTower = 9;  // stands for the king tower's place
inline constexpr int decksCount = 5;                // decks that a player owns
inline constexpr int handVizaCount = 5;             // towers in a deck
inline constexpr int kingTowerCount = 1;
inline constexpr int maxDotCount = 7;
inline constexpr int maxVizaUpgradeLevel = 5;
inline constexpr std::array powerUpCost{100, 200, 400, 700};  // SP of each power-up in a battle
inline constexpr int maxVizaLogicTick = 1000;
inline constexpr int MaxSP = 1'000'000'000;

// Phases of a battle

inline constexpr float waitingLimitTime = 3.0f;
inline constexpr float startingTime = 0.25f;
inline constexpr float introTime = 1.6f;
inline constexpr float startMusicDelayTime = 2.0f;
inline constexpr float selectingBossTime = 2.5f;
inline constexpr float bossMusicDelayTime = 2.5f;
inline constexpr float bossEmergenceTime = 1.0f;
inline constexpr float coopReadyWaveTime = 1.0f;
inline constexpr float endingWaveTime = 0.5f;
inline constexpr float endingCoopWaveTime = 0.5f;
inline constexpr float endingBossTime = 0.5f;

// Rules and starting values of a battle

inline constexpr int coopStartProportionWave = 32;  // from here on monsters grow with the tens of the wave
inline constexpr int coopSurrenderMinWave = 100;
inline constexpr int dungeonSurrenderMinWave = 1;
inline constexpr float maxDistance = 1000.0f;
inline constexpr int initialPlayerHP = 3;
inline constexpr int initialPlayerSP = 100;
inline constexpr int initialSummonCost = 10;
inline constexpr int costIncrementForSummon = 10;
inline constexpr int baseSPGain = 10;
inline constexpr int initialCombo = 1;
inline constexpr int initialComboII = 1;
inline constexpr int initialBuyWave = 0;
inline constexpr float monsterRespawnDelayTime = 0.5f;  // until a killed monster appears at the opponent's
inline constexpr std::uint8_t maxDebuffStack = 255;
inline constexpr std::uint8_t maxDebuffCount = 255;
inline constexpr float maxDebuffSlowEffect = 0.5f;
inline constexpr float maxStaticSlowEffect = 0.4f;
inline constexpr float maxStaticSpeedUpEffect = std::numeric_limits<float>::max();
inline constexpr float minTotalSpeedRate = 0.1f;
inline constexpr int MaxDungeonStageLevelCount = 5;

// Mirror mode with random decks

inline constexpr int randomMirrorModeShuffleTime = 5;
inline constexpr int randomMirrorModeEntranceFee = 1;
inline constexpr int randomMirrorModeTicketDiaPrice = 10;
inline constexpr int randomMirrorModePrizeDiamonds = 20;
inline constexpr int randomMirrorModeTowerClassLevel = 1;
inline constexpr int randomMirrorModeKingTowerClassLevel = 1;
inline constexpr int randomMirrorModeDeckCriticalDamage = 500;

// Towers, monsters, bullets and effects

inline constexpr float monsterSpeed = 0.5078125f;
inline constexpr float basicBulletSpeed = 10.2f;
inline constexpr float boomerangBulletSpeed = 5.0f;
inline constexpr float railgunBulletSpeed = 15.3f;
inline constexpr float minCoolTime = 0.05f;
inline constexpr float basicCriticalRate = 0.05f;
inline constexpr float unitTileLength = 0.33854166f;
inline constexpr float growthCreationDelay = 0.5f;
inline constexpr float summonerCreationDelay = 0.75f;
inline constexpr float vizaScaleRecoverTime = 0.0625f;
inline constexpr float monsterScaleRecoverTime = 0.0625f;
inline constexpr float monsterAttackedRecoverTime = 0.125f;
inline constexpr float monsterDying = 0.25f;
inline constexpr float vizaCoverRecoverTime = 0.05f;
inline constexpr float blockInstallationCreationTime = 0.0625f;
inline constexpr float blockInstallationRemoveTime = 0.05f;
inline constexpr float installationMovingTime = 0.125f;
inline constexpr float cureAidKillingTime = 1.2f;
inline constexpr float blenderAidFlyTime = 1.0f;
inline constexpr float machineGunKillingTime = 1.5f;
inline constexpr float eraserKillingTime = 2.0f;
inline constexpr float silencerAttackingTime = 1.0f;
inline constexpr float prisonTime = 30.0f;
inline constexpr float fireSplashRadius = 0.8f;
inline constexpr float silenceDurationTime = 10.0f;
inline constexpr float arrowRicochetRange = 2.5f;
inline constexpr float boomerangRicochetRange = 2.0f;
inline constexpr int boomerangRicochetCount = 4;
inline constexpr int boomerangCriticalRicochetCount = 6;
inline constexpr float railgunRicochetRange = 4.0f;
inline constexpr float railgunMinDamageMultiFactor = 0.5f;
inline constexpr float DPSDuration = 2.0f;
inline constexpr float DPSInterval = 0.1f;

// Display

inline constexpr int minVizaSortingOrder = 110;
inline constexpr int vizaSortingOrder1 = 110;
inline constexpr int vizaSortingOrder2 = 112;
inline constexpr int maxVizaSortingOrder = 119;
inline constexpr int maxBackImageHeight = 2560;
inline constexpr float vizaInfoTouchThresholdDistance = 0.1f;
inline constexpr float delaySecForShowCoinEffect = 0.3f;

// Prices and limits of the lobby

inline constexpr int MaxCoopHeart = 3;
inline constexpr int CoopTicketDiamondPrice = 15;
inline constexpr int MaxDungeonHeart = 3;
inline constexpr int DungeonHeartDiamondPrice = 15;
inline constexpr int DailyShopAdsRefreshLimit = 1;
inline constexpr int DIAMOND_FOR_CHANGE_NICKNAME = 50;
inline constexpr int DiamondsForPassSeasonTier = 100;
inline constexpr int minTrophyForGlobalMatch = 0;
inline constexpr int minLeaderboardNumber = 3;
inline constexpr int MAX_BEGINNER_BATTLE_TROPHY = 8000;
inline constexpr int MaxEmoticonEquipSlot = 8;
inline constexpr int EmoticonDiamondPrice = 200;
inline constexpr std::array battleArenaBoostAddPerRank{0,  5,  2,  1,  0, 0,
                                                       -2, -2, -2, -2, -2};  // ranks 0 to 10

inline constexpr int CreateClanCost = 20000;
inline constexpr int MaxClanMembers = 40;
inline constexpr int ClanNameCharacterLimit = 20;
inline constexpr int ClanNoticeCharacterLimit = 200;

// Placements of rewarded advertisements

inline constexpr std::string_view RefreshDailyDealsPlacementKey = "RefreshDailyDeals";
inline constexpr std::string_view SupportAfterBattlePlacementKey = "SupportAfterBattle";
inline constexpr std::string_view BattleBoostPlacementKey = "BattleBoost";
inline constexpr std::string_view WinnerBoostPlacementKey = "WinnerBoost";
inline constexpr std::string_view CoopAdmissionKey = "CoopAdmission";
inline constexpr std::string_view DungeonHeartKey = "DungeonHeart";
inline constexpr std::string_view FreeDiamondDealKey = "FreeDiamondDeal";
inline constexpr std::string_view QuestRefreshKey = "QuestRefresh";
inline constexpr std::string_view GachaKey = "GachaKey";

// Boosts and bubbles: their preferences, and hours until they come again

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

// Bots

inline constexpr float pelkProcessActionLoopIntervalSec = 0.1f;
inline constexpr int pelkBeginningActionCount = 4;
inline constexpr float pelkActionLoopIntervalSecForBeginning = 0.2f;
inline constexpr float pelkActionLoopIntervalSecMin = 0.75f;
inline constexpr float pelkActionLoopIntervalSecMax = 3.0f;
inline constexpr float pelkActionLoopIntervalSecMaxTrophy = 4000.0f;
inline constexpr float pelkNoActionWaitSec = 1.0f;
inline constexpr float rulebaseActionLoopIntervalSec = 0.25f;
inline constexpr int maxTrophyDiffFromOpponentInBattle = 100;
inline constexpr int botEasyEpsilonMaxTrophyForLocal = 150;
inline constexpr float botEasyEpsilonValueForLocal = 0.8f;
inline constexpr int botDefaultLevel = 10;
inline constexpr int minBotTrophy = 1000;
inline constexpr int maxBotTrophy = 3500;
inline constexpr int maxBotTrophyRandomDiff = 200;
/// The accounts that bots play with.
inline constexpr std::array<std::string_view, 5> botUserIds{
    "B07A000000000001", "B07A000000000002", "B07A000000000003", "B07A000000000004", "B07A000000000005"};
inline constexpr std::string_view PelkServiceId = "tower-quorin";

// Reminders: the daily shop after 43 hours, then each day

inline constexpr int mainQuestPushPeriodMinutes = 180;
inline constexpr std::array pushSchedules{
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 2580},
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 4020},
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 5460},
    PushSchedule{PushType::UpdateDailyShop, PeriodType::LocalTarget, 6900},
};

/// A developer's setting, in tenths.
extern PerWorld<int> DevMonsterSpeedx10;
void AddDevMonsterSpeed(int speed);
float DevMonsterSpeed();

constexpr float PixelToUnit(int pixel) { return static_cast<float>(pixel) / 192.0f; }

/// The battle buff for a watched advertisement.
namespace InAppAd {
inline constexpr int BuffDurationSeconds = 1800;
inline constexpr int LimitedBuffCountDaily = 5;
inline constexpr float BuffMultiplyFactor = 1.5f;
inline constexpr float BuffBonusRate = 0.5f;
inline constexpr int BuffedInitialPlayerSP = static_cast<int>(initialPlayerSP * BuffMultiplyFactor);

int GetBuffedValue(int type, int value);
/// What the value was before the buff.
int GetOriginalValue(int type, int value);
}  // namespace InAppAd

/// The kinds of report for the play service.
namespace PelkServiceType {
inline constexpr std::string_view ReportPlay = "report-game-play";
inline constexpr std::string_view ReportSimulation = "report-simulation";
inline constexpr std::string_view PushPlayData = "real-time-play-data";
inline constexpr std::string_view AI = "ai-play";
}  // namespace PelkServiceType

/// The play service's names of the game modes.
namespace PelkGameMode {
inline constexpr std::string_view Battle = "battle";
inline constexpr std::string_view Coop = "coop";
inline constexpr std::string_view Mirror = "mirror";
}  // namespace PelkGameMode

}  // namespace Viza::Constants
