#pragma once
#include <functional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

class UIRewardFrame;

/// Shows a reward of the shop, as quests and missions promise it.
class ShopRewardIcon : public Component {
 public:
  std::function<void()> onTapped;  // else a tap tells what the reward is

  /// Hides the icon when the shop has no such reward.
  void BindIcon(int rewardId);

  void OnTapped() { onTapped ? onTapped() : ShowTooltip(); }
  void ShowTooltip();

 protected:
  Ref<Image> icon;
  Ref<Label> amountText;

 private:
  Ref<UIRewardFrame> rewardFrame;
  Ref<SceneObject> commonKingTowerChestObject;  // tells that chest from the others of its picture
  int m_rewardId = 0;
  COMPONENT(ShopRewardIcon, Component, rewardFrame, icon, commonKingTowerChestObject, amountText, OnTapped)
};

}  // namespace Viza
