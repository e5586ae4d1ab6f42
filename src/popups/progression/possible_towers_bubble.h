#pragma once
#include <vector>

#include "engine/component_type.h"

namespace Viza {

class ChestInfoItem;
class LabeledViza;
struct ChestContentRow;

/// A bubble with the possible towers or kings of one row of a chest's contents. A touch closes the bubble.
class PossibleTowersBubble : public Component {
 public:
  void Show(const ChestInfoItem& item, const ChestContentRow& row);
  void Hide() { Object().SetActive(false); }

 private:
  Ref<SceneObject> bubble, cards;
  std::vector<Ref<LabeledViza>> m_cards;
  COMPONENT(PossibleTowersBubble, Component, bubble, cards, Hide)
};

}  // namespace Viza
