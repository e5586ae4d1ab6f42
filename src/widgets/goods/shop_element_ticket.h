#pragma once
#include "rules/rewards/reward_type.h"
#include "widgets/goods/shop_element.h"

namespace Viza {

/// Tickets among the items of an offer.
class ShopElementTicket : public ShopElement {
 public:
  /// Does nothing if the type isn't a ticket.
  void SetTicket(RewardType type, int count);
  void Preview() { SetTicket(RewardType::PlatinumTicket, 10); }

 private:
  COMPONENT(ShopElementTicket, ShopElement, Preview)
};

}  // namespace Viza
