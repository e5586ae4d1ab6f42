#include "battle/ui/dungeon/dungeon_guide.h"

#include "battle/ui/field/monster_picture.h"
#include "engine/format.h"
#include "rules/waves/monster_spawner.h"

namespace Viza {

REGISTER_COMPONENT(DungeonGuide);

/// Pairs the bosses of a wave with the ticks at which they appear.
static std::vector<DungeonGuide::BossSpawn> GetBossSpawns(const std::vector<BossType>& bosses,
                                                          const std::vector<int>& ticks) {
  std::vector<DungeonGuide::BossSpawn> spawns;
  for (std::size_t i = 0; i < std::min(bosses.size(), ticks.size()); ++i)
    if (ticks[i] != -1 && bosses[i] != BossType::None) spawns.push_back({ticks[i], bosses[i]});
  return spawns;
}

static std::string DescribeBossSpawns(int wave, const std::vector<DungeonGuide::BossSpawn>& spawns) {
  if (spawns.empty()) return Format("[{0}] Non Bosses.", wave);
  std::string text = Format("[{0}] BossSpawnInfo", wave);
  for (const auto& [tick, boss] : spawns) text += Format("\n({0}) - {1}", tick, NameOf(boss));
  return text;
}

void DungeonGuide::UpdateWaveRound() {
  MonsterManager& monsters = GetBattle()->Player.MonsterManager;
  const int wave = GetBattle()->GSM->gameStateInfo.waveRound;
  if (wave != m_wave) {
    m_wave = wave;
    const WaveInfo& info = monsters.monsterSpawner->GetWaveInfo(wave);
    m_waveLengthSixtieths = info.TotalTicks();
    m_bosses = GetBossSpawns(monsters.monsterSpawner->SelectBosses(wave), info.bossScenarios);
    Log(DescribeBossSpawns(wave, m_bosses));
  }
  UpdateBossOnRoad(monsters.TickInWave());
}

void DungeonGuide::UpdateBossOnRoad(int ticksInWave) {
  road->SetActive(!m_bosses.empty() && m_waveLengthSixtieths > 0);
  if (!road->IsSelfActive()) return;
  const float unitsPerTick = road->Size().y / static_cast<float>(m_waveLengthSixtieths);
  for (std::size_t i = 0; i < uiBosses.size(); ++i) {
    const int ticksUntilBoss = i < m_bosses.size() ? m_bosses[i].tick - ticksInWave : -1;
    SceneObject& marker = uiBosses[i]->Object();
    marker.SetActive(ticksUntilBoss >= 0);
    if (ticksUntilBoss < 0) continue;
    uiBosses[i]->sprite = BossImage(m_bosses[i].boss);
    marker.GetOrAddRect().position.y = unitsPerTick * static_cast<float>(ticksUntilBoss);
  }
}

void DungeonGuide::Preview() {
  m_waveLengthSixtieths = 1200;
  m_bosses = {{300, BossType::Snake}, {900, BossType::Healer}};
  UpdateBossOnRoad(0);
}

}  // namespace Viza
