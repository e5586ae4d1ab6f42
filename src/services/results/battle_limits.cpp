#include "services/results/battle_limits.h"

#include <algorithm>

#include "rules/constants/battle.h"
#include "rules/title_data.h"
#include "rules/waves/dungeon_wave_info.h"

namespace Viza {

// In seconds. A battle may have lasted this much longer than the server has measured.
static constexpr int kDelayToleranceSeconds = 3;
static constexpr int kMinSecondsToKingFall =
    22;  // the fewest seconds in which three monsters can reach a king
static constexpr int kMaxWaves = 10'000;

/// Whether the wave contains only bosses. Such waves don't have the usual minimum duration.
static bool HasOnlyBosses(GameMode mode, int wave, const DungeonWaveInfo* waves) {
  if (mode == GameMode::Coop) return wave <= 20 ? wave % 3 == 0 : wave % 2 == 0;
  if (!waves) return false;
  const auto& bosses = waves->Bosses(wave);
  return !bosses.empty() && (bosses.front() == BossType::Souler || bosses.front() == BossType::Reinforcer);
}

static int GetMaxWave(GameMode mode, int seconds, const DungeonWaveInfo* dungeon) {
  const float secondsPerWave = TitleData::instance().constants().general.ctt;
  auto secondsLeft = static_cast<float>(seconds);
  int wave = 1;
  for (; wave < kMaxWaves; ++wave) {
    secondsLeft -= Constants::coopReadyWaveTime + Constants::endingCoopWaveTime;
    if (!HasOnlyBosses(mode, wave, dungeon)) secondsLeft -= secondsPerWave;
    if (secondsLeft < 0) break;
  }
  return wave;
}

/// The most monsters that a player can have killed. In the waves of a duel, each kill sends a monster to the
/// other side, so the number of monsters grows.
static int GetMaxKills(GameMode mode, int seconds) {
  return mode == GameMode::Coop || mode == GameMode::Dungeon ? 2 * seconds
                                                             : seconds * std::min(seconds, 120) / 6;
}

BattleLimits::BattleLimits(GameMode mode, int seconds, const DungeonWaveInfo* waves)
    : maxWave(GetMaxWave(mode, seconds + kDelayToleranceSeconds, waves)),
      maxActions(2 * (seconds + kDelayToleranceSeconds)),
      maxKills(GetMaxKills(mode, seconds + kDelayToleranceSeconds)),
      maxBossKills((seconds + kDelayToleranceSeconds) / 3),
      canKingHaveFallen(seconds >= kMinSecondsToKingFall) {}

}  // namespace Viza
