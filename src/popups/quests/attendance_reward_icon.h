#pragma once
#include "popups/rewards/shop_reward_icon.h"

namespace Viza {

/// The reward on a leaf of the calendar. The colour of its amount tells coins and diamonds apart.
class AttendanceRewardIcon : public ShopRewardIcon {
 public:
  /// A button covers the place under the picture today, and a countdown does on tomorrow's leaf: there the
  /// amount stands beside it.
  void BindIcon(int rewardId, bool isFootCovered);
  /// A legend that is still to come stands larger over the calendar.
  void ShowComingTower(bool isShown);

 private:
  Ref<SceneObject> legendBack;
  Ref<Image> extraTowerImage;
  COMPONENT(AttendanceRewardIcon, ShopRewardIcon, legendBack, extraTowerImage)
};

}  // namespace Viza
