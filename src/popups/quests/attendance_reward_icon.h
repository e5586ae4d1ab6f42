#pragma once
#include "popups/rewards/shop_reward_icon.h"

namespace Viza {

/// The reward of a day in the calendar. Amounts of coins and diamonds have different colours.
class AttendanceRewardIcon : public ShopRewardIcon {
 public:
  /// With `isBottomCovered`, a button or countdown covers the area below the icon, so the amount is beside
  /// it.
  void BindIcon(int rewardId, bool isBottomCovered);
  /// Shows or hides a larger picture of the tower. Call BindIcon() first.
  void SetLargeTowerShown(bool isShown);

 private:
  Ref<SceneObject> legendBack;
  Ref<Image> extraTowerImage;
  COMPONENT(AttendanceRewardIcon, ShopRewardIcon, legendBack, extraTowerImage)
};

}  // namespace Viza
