#pragma once
#include <string>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// One item of an offer or of a list of rewards: its picture and its amount.
class ShopElement : public Component {
 public:
  /// Sets the picture, the amount and the tooltip for a reward such as coins.
  void SetReward(RewardType type, int value);
  void SetAmount(int value, bool hideIcon = false);
  void OnClicked();
  void Preview() { SetReward(RewardType::Coin, 20'000); }

 protected:
  /// Shows a text such as "x3".
  void SetCount(int count, bool noAmountBack = false);

  Ref<Label> amount;
  Ref<SceneObject> amountBack;  // may be null
  Ref<Image> mainImage;
  RewardType m_rewardType{};
  COMPONENT(ShopElement, Component, amount, amountBack, mainImage, m_rewardType, OnClicked, Preview)
};

}  // namespace Viza
