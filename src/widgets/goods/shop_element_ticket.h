#pragma once
#include "rules/rewards/reward_type.h"
#include "widgets/goods/shop_element.h"

namespace Viza {

/// Tickets among the items of an offer: for the co-op chest, the platinum chest or the mirror mode.
class ShopElementTicket : public ShopElement {
 public:
  /// Ignores other types of rewards.
  void SetTicket(RewardType type, int count);
  void Preview() { SetTicket(RewardType::PlatinumTicket, 10); }

 private:
  COMPONENT(ShopElementTicket, ShopElement, Preview)
};

}  // namespace Viza
