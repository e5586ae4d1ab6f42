#include "rules/waves/wave_tables.h"

#include <algorithm>
#include <cmath>

#include "rules/for_debug.h"
#include "rules/title_data_constants.h"

namespace Viza {

namespace {

/// Returns a wave from the table. Missing waves are added in order, because each depends on the previous one.
template <class Make>
const WaveInfo& GetOrCreateWave(std::deque<WaveInfo>& waves, int wave, Make&& make) {
  const auto count = static_cast<std::size_t>(std::max(wave, 1));
  while (waves.size() < count)
    waves.push_back(make(static_cast<int>(waves.size()) + 1, waves.empty() ? nullptr : &waves.back()));
  return waves[count - 1];
}

void SetIntervals(WaveInfo& info, float normal, float speed, float big) {
  info.Interval(MonsterType::Normal) = normal;
  info.Interval(MonsterType::Speed) = speed;
  info.Interval(MonsterType::Big) = big;
}

}  // namespace

int WaveInfo::TotalTicks() const { return static_cast<int>(std::ceil(totalTime * 60)); }

void BattleWaveInfo::Init(const ConstantsGeneral& constants) {
  init_level_time = constants.bwit;
  big_add_time = constants.bwba;
  speed_add_time = constants.bwsa;
  a = constants.bwa;
  b = constants.bwb;
  min = constants.bwm;
  boss_a = constants.bwbsa;
  boss_b = constants.bwbsb;
  boss_min = constants.bwbsm;
}

const WaveInfo& BattleWaveInfo::Get(int wave) {
  return GetOrCreateWave(m_waves, wave, [this](std::int64_t w, const WaveInfo* before) {
    WaveInfo info;
    info.totalTime =
        ForDebug::devShortWaveMode ? 3 : static_cast<float>(std::max<std::int64_t>(60, 100 - 10 * w));
    info.levelTime = std::max(2.0f, init_level_time - 2 * static_cast<float>(w));
    info.diffHP = std::max<std::int64_t>(min, (w + a) * (w + b) * 100);
    info.initialHP = 100;
    if (before) {
      const auto levels = static_cast<std::int64_t>(before->totalTime / before->levelTime);
      info.initialHP = before->initialHP + before->diffHP * levels + info.diffHP;
    }
    info.coeffSP = static_cast<int>(w);
    SetIntervals(info, info.levelTime, speed_add_time + info.levelTime, big_add_time + info.levelTime);
    info.bossHP = std::max<std::int64_t>(boss_min, (w + boss_a) * (w + boss_b) * 10000);
    return info;
  });
}

const WaveInfo& CoopWaveInfo::Get(int wave, const ConstantsGeneral& constants) {
  return GetOrCreateWave(m_waves, wave, [&constants](int w, const WaveInfo* before) {
    const float waveTime = constants.ctt;
    const float levelTime = constants.clt;
    WaveInfo info;
    info.totalTime = waveTime;
    info.levelTime = levelTime;
    info.diffHP = 10 * w;
    info.initialHP = 100;
    if (before) {
      const double growth = std::pow(std::min(MAX_FACTOR, constants.chf), w - 1);
      const double levels = levelTime > 0 ? std::floor(waveTime / levelTime) : 0;
      info.initialHP = before->initialHP + info.diffHP +
                       before->diffHP * static_cast<std::int64_t>(std::floor(growth * levels));
    }
    info.coeffSP = std::min(6, (w + 2) / 3);
    SetIntervals(info, levelTime, levelTime + 0.25f * waveTime, levelTime + 0.5f * waveTime);
    const auto hpBefore = static_cast<float>(before ? before->initialHP : 100);
    info.bossHP = static_cast<std::int64_t>(levelTime > 0 ? waveTime * hpBefore / levelTime : hpBefore);
    return info;
  });
}

const WaveInfo& TutorialWaveInfo::Get() {
  static const WaveInfo kWave = [] {
    WaveInfo info{
        .totalTime = 300, .levelTime = 300, .initialHP = 400, .diffHP = 100, .coeffSP = 2, .bossHP = 150000};
    SetIntervals(info, 1.5f, 300, 300);
    return info;
  }();
  return kWave;
}

namespace TowerBalanceWaveInfo {

PerWorld<MonsterDensity> monsterDensity = MonsterDensity::Normal;

float GetMonsterInterval(MonsterDensity density) {
  switch (density) {
    case MonsterDensity::Single:
      return 2.5f;
    case MonsterDensity::Dense:
      return 0.25f;
    default:
      return 0.75f;
  }
}

const WaveInfo& Get() {
  static const auto kWaves = [] {
    std::array<WaveInfo, 3> waves;
    for (const auto& [density, _] : kValues<MonsterDensity>) {
      WaveInfo& info = waves[static_cast<std::size_t>(density)];
      info = {.totalTime = 3600,
              .levelTime = 3600,
              .initialHP = 10'000'000,
              .diffHP = 100,
              .coeffSP = 2,
              .bossHP = 150000};
      SetIntervals(info, GetMonsterInterval(density), 3600, 3600);
    }
    return waves;
  }();
  return kWaves[static_cast<std::size_t>(*monsterDensity)];
}

}  // namespace TowerBalanceWaveInfo

}  // namespace Viza
