#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// The rarity of a factor on the wheel, with the names of `Rarity`.
DEFINE_ENUM(WheelSpinItemType, None, Common, Rare, Epic, Legend)
/// Returns the rarity of each factor. The smallest factor is common, and each larger one is rarer, up to
/// legend.
std::vector<WheelSpinItemType> GetWheelSpinItemTypes(const std::vector<float>& multiFactors);

/// A slot of the wheel, in the colour of its rarity.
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
