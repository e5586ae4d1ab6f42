#include "services/results/battle_limits.h"

#include <algorithm>

#include "rules/constants/battle.h"
#include "rules/title_data.h"
#include "rules/waves/dungeon_wave_info.h"

namespace Viza {

// In seconds. A battle may have lasted this much longer than the server has measured.
static constexpr int kLateNews = 3;
static constexpr int kSoonestFall = 22;  // the fewest seconds in which three monsters can reach a king
static constexpr int kMostWaves = 10'000;

/// Whether the wave contains only bosses. Such waves don't have the usual minimum duration.
static bool HasBossesAlone(GameMode mode, int wave, const DungeonWaveInfo* waves) {
  if (mode == GameMode::Coop) return wave <= 20 ? wave % 3 == 0 : wave % 2 == 0;
  if (!waves) return false;
  const auto& bosses = waves->Bosses(wave);
  return !bosses.empty() && (bosses.front() == BossType::Souler || bosses.front() == BossType::Reinforcer);
}

static int MostWaves(GameMode mode, int seconds, const DungeonWaveInfo* dungeon) {
  const float usual = TitleData::instance().constants().general.ctt;
  auto left = static_cast<float>(seconds);
  int wave = 1;
  for (; wave < kMostWaves; ++wave) {
    left -= Constants::coopReadyWaveTime + Constants::endingCoopWaveTime;
    if (!HasBossesAlone(mode, wave, dungeon)) left -= usual;
    if (left < 0) break;
  }
  return wave;
}

/// The most monsters that a player can have killed. In the waves of a duel, each kill sends a monster to the
/// other side, so the number of monsters grows.
static int MostKills(GameMode mode, int seconds) {
  return mode == GameMode::Coop || mode == GameMode::Dungeon ? 2 * seconds
                                                             : seconds * std::min(seconds, 120) / 6;
}

BattleLimits::BattleLimits(GameMode mode, int seconds, const DungeonWaveInfo* dungeon)
    : waves(MostWaves(mode, seconds + kLateNews, dungeon)),
      actions(2 * (seconds + kLateNews)),
      kills(MostKills(mode, seconds + kLateNews)),
      bosses((seconds + kLateNews) / 3),
      canHaveFallen(seconds >= kSoonestFall) {}

}  // namespace Viza
