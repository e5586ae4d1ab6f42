#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/gacha_rule.h"

namespace Viza {

class UIRewardFrame;

/// One tower of a gacha's chest, its amount and its chance.
class ProbabilityPopupItem : public Component {
 public:
  void BindItem(const GachaRule::GachaChance& chance);
  /// A share in percent with up to three decimals: "0.012%".
  static std::string ToPercent(float share);

 private:
  Ref<Image> towerIcon;
  Ref<UIRewardFrame> uIRewardFrame;
  Ref<Label> towerLabel, amountLabel, label;
  Ref<SceneObject> chanceUpObject;
  COMPONENT(ProbabilityPopupItem, Component, towerIcon, uIRewardFrame, towerLabel, amountLabel, label,
            chanceUpObject)
};

}  // namespace Viza
