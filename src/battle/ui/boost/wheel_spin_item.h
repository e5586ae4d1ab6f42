#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// How rare a factor is on the wheel. The names are those of `Rarity`.
DEFINE_ENUM(WheelSpinItemType, None, Common, Rare, Epic, Legend)
/// One for each slot: the smallest factor is common, each larger one rarer.
std::vector<WheelSpinItemType> GetWheelSpinItemTypes(const std::vector<float>& multiFactors);

/// A slot of the wheel, in the colour of its rank.
class WheelSpinItem : public Component {
 public:
  void Set(WheelSpinItemType type, float multiFactor);
  void SetHighlight(bool isOn);

 private:
  Ref<Image> back;
  Ref<Label> label;
  Ref<SceneObject> highlight;
  Ref<Animator> animator;
  COMPONENT(WheelSpinItem, Component, back, label, highlight, animator)
};

}  // namespace Viza
