#pragma once
#include <functional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

class UIRewardFrame;

/// Shows a reward that is listed in `Shop`, for example the reward of a quest.
class ShopRewardIcon : public Component {
 public:
  std::function<void()> onTapped;  // if empty, a tap explains the reward

  /// Shows the reward with this id. Hides the icon if `Shop` doesn't contain it.
  void BindIcon(int rewardId);

  void OnTapped() { onTapped ? onTapped() : ShowInfo(); }
  void ShowInfo();

 protected:
  Ref<Image> icon;
  Ref<Label> amountText;

 private:
  Ref<UIRewardFrame> rewardFrame;
  // Marks a CommonKingTowerChest, which has the same picture as a common chest.
  Ref<SceneObject> commonKingTowerChestObject;
  int m_rewardId = 0;
  COMPONENT(ShopRewardIcon, Component, rewardFrame, icon, commonKingTowerChestObject, amountText, OnTapped)
};

}  // namespace Viza
