#pragma once
#include <deque>

#include "engine/world.h"
#include "rules/waves/wave_info.h"

// The waves of all battles except dungeons, whose waves are in dungeon_wave_info.h. A wave number below 1
// counts as 1. References returned by Get stay valid when it is called again.

namespace Viza {

struct ConstantsGeneral;

/// The waves of a duel.
class BattleWaveInfo {
 public:
  void Init(const ConstantsGeneral& constants);
  const WaveInfo& Get(int wave);

 private:
  float init_level_time = 12;
  float big_add_time = 9;
  float speed_add_time = 4;
  int a = 8;
  int b = -1;
  int min = 100;
  int boss_a = 3;
  int boss_b = -1;
  int boss_min = 20000;
  std::deque<WaveInfo> m_waves;
};

class CoopWaveInfo {
 public:
  static constexpr float MAX_FACTOR = 1.02f;

  const WaveInfo& Get(int wave, const ConstantsGeneral& constants);

 private:
  std::deque<WaveInfo> m_waves;
};

namespace TutorialWaveInfo {
const WaveInfo& Get();
}

/// An hour-long wave for measuring how much damage towers do.
namespace TowerBalanceWaveInfo {

DEFINE_ENUM(MonsterDensity, Single, Normal, Dense)
extern PerWorld<MonsterDensity> monsterDensity;

const WaveInfo& Get();
/// Seconds between two normal monsters.
float GetMonsterInterval(MonsterDensity density);

}  // namespace TowerBalanceWaveInfo

}  // namespace Viza
