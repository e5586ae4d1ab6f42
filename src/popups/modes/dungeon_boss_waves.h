#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ordered_map.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// The boss by which a wave is known: the one with a power of its own, else the most frequent.
BossType ExtractMajorBossType(const std::vector<BossType>& bosses);
/// Whether a wave is worth showing between the first and the last.
bool IsListedBoss(BossType boss, bool isFinal);
/// The waves by which a dungeon is known, at most five, in their order.
OrderedMap<int, BossType> NomalizeBossTypes(const OrderedMap<int, std::vector<BossType>>& bosses);

/// A wave of a dungeon with its boss.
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
