#pragma once
#include <functional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "player/changes/player_data_change_argument.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

class Popup;
class UIRewardFrame;
struct AddedResult;

/// Shows a reward of the shop, as quests and missions promise it, and its arrival once it is claimed.
class ShopRewardIcon : public Component {
 public:
  std::function<void()> onTapped;  // else a tap tells what the reward is

  /// Hides the icon when the shop has no such reward.
  void BindIcon(int rewardId);

  /// `onEaredAfter` runs when the player has seen what came.
  Popup* EarnReward(RewardType rewardType, const AddedResult& addedResult, std::function<void()> onEaredAfter,
                    bool noFlyingRuby = false) const;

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
