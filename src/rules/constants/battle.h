#pragma once
#include <array>
#include <cstdint>
#include <limits>

#include "engine/world.h"
#include "rules/constants/board.h"

/// The constants of a battle. Times are in seconds.
namespace Viza::Constants {

// Phases of a battle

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

// From this wave on, the monsters of co-op games and dungeons, except bosses, have additional hit points,
// which increase every ten waves.
inline constexpr int coopStartProportionWave = 32;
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
// The time until a new monster appears on the opponent's path after one was killed or got through.
inline constexpr float monsterRespawnDelayTime = 0.5f;
inline constexpr std::uint8_t maxDebuffStack = 255;
inline constexpr std::uint8_t maxDebuffCount = 255;
inline constexpr float maxDebuffSlowEffect = 0.5f;
inline constexpr float maxStaticSlowEffect = 0.4f;
inline constexpr float maxStaticSpeedUpEffect = std::numeric_limits<float>::max();
inline constexpr float minTotalSpeedRate = 0.1f;
inline constexpr int MaxDungeonStageLevelCount = 5;
inline constexpr std::array<int, kMaxPowerUps> powerUpCost{100, 200, 400, 700};  // SP for each power-up
inline constexpr int maxVizaLogicTick = 1000;

// Towers, monsters and bullets

inline constexpr float unitTileLength = 65 / 192.0f;  // half the distance between neighbouring support towers
inline constexpr float monsterSpeed = 0.5078125f;
inline constexpr float basicBulletSpeed = 10.2f;
inline constexpr float boomerangBulletSpeed = 5.0f;
inline constexpr float railgunBulletSpeed = 15.3f;
inline constexpr float minCoolTime = 0.05f;
inline constexpr float basicCriticalRate = 0.05f;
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

/// Added to the speed of all monsters in test battles. In tenths of a unit per second.
extern PerWorld<int> DevMonsterSpeedx10;
void AddDevMonsterSpeed(int speed);
float DevMonsterSpeed();

constexpr float PixelToUnit(int pixel) { return static_cast<float>(pixel) / 192.0f; }

}  // namespace Viza::Constants
