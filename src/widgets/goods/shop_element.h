#pragma once
#include <string>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// One thing of an offer, a mail or a package: its picture and how much of it there is. A tap on a currency
/// or a ticket tells what it is good for.
class ShopElement : public Component {
 public:
  /// Of a currency or a ticket; its picture and tooltip follow.
  void SetReward(RewardType type, int amount);
  void SetAmount(int value, bool hideIcon = false);
  void OnClicked();
  void Preview() { SetReward(RewardType::Coin, 20'000); }

 protected:
  /// "x3", on its plate when there are several.
  void SetCount(int count, bool noAmountBack = false);

  Ref<Label> amount;
  Ref<SceneObject> amountBack;  // may be absent
  Ref<Image> mainImage;
  RewardType m_rewardType{};
  COMPONENT(ShopElement, Component, amount, amountBack, mainImage, m_rewardType, OnClicked, Preview)
};

}  // namespace Viza
