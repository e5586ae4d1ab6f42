#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/gacha_rule.h"

namespace Viza {

class UIRewardFrame;

/// A tower in a gacha's chest, with its amount and chance.
class ProbabilityPopupItem : public Component {
 public:
  void BindItem(const GachaRule::GachaChance& chance);
  /// Formats a share as a percentage with up to three decimals, such as "0.012%".
  static std::string ToPercent(float chance);

 private:
  Ref<Image> towerIcon;
  Ref<UIRewardFrame> uIRewardFrame;
  Ref<Label> towerLabel, amountLabel, label;
  Ref<SceneObject> chanceUpObject;
  COMPONENT(ProbabilityPopupItem, Component, towerIcon, uIRewardFrame, towerLabel, amountLabel, label,
            chanceUpObject)
};

}  // namespace Viza
