#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// One side's deck in the battle log: a king and his towers, without levels.
class HistoryDeck : public Component {
 public:
  /// If `king` is None, no king is shown.
  void SetDeck(KingTowerType king, const std::vector<VizaType>& types);

 private:
  Ref<Image> kingTower;
  std::vector<Ref<Image>> towers;
  COMPONENT(HistoryDeck, Component, kingTower, towers)
};

}  // namespace Viza
