#pragma once
#include <vector>

#include "engine/component_type.h"

namespace Viza {

class ChestInfoItem;
class PossibleTowersBubble;
struct Chest;

/// Lists the cards that a chest may contain. If the possible towers or kings of a row are known, its button
/// shows them.
class ChestContentList : public Component {
 public:
  /// Rows that differ from those of `comparedWith` are highlighted.
  void Show(const Chest& chest, PossibleTowersBubble& bubble, const Chest* comparedWith = nullptr);

 private:
  std::vector<Ref<ChestInfoItem>> m_rows;
  COMPONENT(ChestContentList, Component)
};

}  // namespace Viza
