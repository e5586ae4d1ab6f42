#include "popups/modes/dungeon_boss_waves.h"

#include <algorithm>
#include <array>

#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(DungeonBossWave);

/// The most important kinds of bosses. If a wave has several of them, the first in this list represents it.
static constexpr std::array kMajorBosses{BossType::Matrix, BossType::Healer, BossType::Reinforcer,
                                         BossType::Souler};

BossType ExtractMajorBossType(const std::vector<BossType>& bosses) {
  for (const BossType majorBoss : kMajorBosses)
    if (std::ranges::count(bosses, majorBoss) > 0) return majorBoss;
  const auto frequencyOf = [&](BossType boss) { return std::ranges::count(bosses, boss); };
  // The first one in case of a tie.
  const auto mostFrequent = std::ranges::max_element(bosses, {}, frequencyOf);
  return mostFrequent == bosses.end() ? BossType::None : *mostFrequent;
}

bool IsListedBoss(BossType boss, bool isFinal) {
  return isFinal || std::ranges::count(kMajorBosses, boss) > 0;
}

OrderedMap<int, BossType> NomalizeBossTypes(const OrderedMap<int, std::vector<BossType>>& bosses) {
  constexpr std::size_t kMaxShownWaves = 5;
  std::vector<std::pair<int, BossType>> waves;
  for (const auto& [wave, types] : bosses) waves.emplace_back(wave, ExtractMajorBossType(types));
  std::ranges::sort(waves, {}, &std::pair<int, BossType>::first);
  if (waves.size() > kMaxShownWaves) {
    const int first = waves.front().first, last = waves.back().first;
    std::erase_if(waves, [=](const auto& wave) {
      return wave.first != first && !IsListedBoss(wave.second, wave.first == last);
    });
    if (waves.size() > kMaxShownWaves) waves.erase(waves.begin() + 1, waves.end() - (kMaxShownWaves - 1));
  }
  OrderedMap<int, BossType> shown;
  for (const auto& [wave, boss] : waves) shown[wave] = boss;
  return shown;
}

void DungeonBossWave::SetItem(int wave, BossType boss, bool isFinal) {
  label->text = std::to_string(wave);
  finalFlag->SetActive(isFinal);
  icon->Object().SetActive(boss != BossType::None);
  if (boss != BossType::None) icon->sprite = UIPools::GetBossSprite(boss);
}

}  // namespace Viza
