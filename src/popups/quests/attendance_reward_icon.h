#pragma once
#include "popups/rewards/shop_reward_icon.h"

namespace Viza {

/// The reward on a leaf of the calendar. The colour of its amount tells coins and diamonds apart.
class AttendanceRewardIcon : public ShopRewardIcon {
 public:
  void BindIcon(int rewardId);
  COMPONENT(AttendanceRewardIcon, ShopRewardIcon)
};

}  // namespace Viza
