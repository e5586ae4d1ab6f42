#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ordered_map.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// Returns the boss that represents a wave: one of the most important kinds, otherwise the most frequent one.
BossType ExtractMajorBossType(const std::vector<BossType>& bosses);
/// Whether a wave with this boss is preferred if a dungeon has too many waves to display. This applies to the
/// final wave and to the most important kinds of bosses.
bool IsListedBoss(BossType boss, bool isFinal);
/// Selects the waves that represent a dungeon: at most five, sorted by number.
OrderedMap<int, BossType> NomalizeBossTypes(const OrderedMap<int, std::vector<BossType>>& bosses);

/// Shows a wave of a dungeon with its boss.
class DungeonBossWave : public Component {
 public:
  void SetItem(int wave, BossType boss, bool isFinal);

 private:
  Ref<Label> label;
  Ref<Image> icon;
  Ref<SceneObject> finalFlag;
  COMPONENT(DungeonBossWave, Component, label, icon, finalFlag)
};

}  // namespace Viza
