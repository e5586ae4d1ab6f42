#pragma once
#include <vector>

#include "battle/ui/battle_widget.h"
#include "engine/draw/image.h"

namespace Viza {

/// Shows the bosses of a dungeon's wave moving along a strip. A boss appears in the battle when its marker
/// reaches the end.
class DungeonGuide : public BattleWidget {
 public:
  void UpdateWaveRound();
  void Hide() { road->SetActive(false); }
  void Preview();

  struct BossSpawn {
    int tick;
    BossType boss;
    bool operator==(const BossSpawn&) const = default;
  };

 private:
  void UpdateBossOnRoad(int ticksInWave);

  Ref<SceneObject> road;
  std::vector<Ref<Image>> uiBosses;
  int m_wave = 0;
  int m_waveLengthSixtieths = 0;  // the wave's length in sixtieths of a second
  std::vector<BossSpawn> m_bosses;
  COMPONENT(DungeonGuide, BattleWidget, road, uiBosses, Preview)
};

}  // namespace Viza
