#include "battle/scene/battle_scenes.h"

#include "core/content/wave_info_cache.h"
#include "core/debug_extension.h"

namespace Viza {

REGISTER_COMPONENT(BattleScene);
REGISTER_COMPONENT(MirrorScene);
REGISTER_COMPONENT(CoopScene);
REGISTER_COMPONENT(DungeonScene);

/// Returns true once the dungeon's waves are loaded and no newer version of them is being fetched.
bool DungeonScene::Prepare() {
  if (battle->dungeonWaves) return true;  // already set when a developer tests waves
  WaveInfoCache& cache = *WaveInfoCache::instance();
  if (!cache.CheckDungeon(battle->dungeon.id) || cache.IsFetching(battle->dungeon.id)) return false;
  battle->dungeonWaves = cache.GetDungeonWaveInfo(battle->dungeon.id);
  DebugExtension::LogDungeon("WaveInfo on the ready.");
  return true;
}

}  // namespace Viza
