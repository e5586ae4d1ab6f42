/*
 * Shows tickets as a counted item, such as "x10". The stored type lets the inherited OnClicked
 * choose the tooltip.
 */
#include "widgets/goods/shop_element_ticket.h"

#include "rules/rewards/reward_type_helper.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

REGISTER_COMPONENT(ShopElementTicket);

void ShopElementTicket::SetTicket(RewardType type, int count) {
  // After a wrong type, the previous picture and count remain.
  if (!RewardTypeHelper::IsTicketType(type)) return;
  m_rewardType = type;
  mainImage->sprite = RewardDisplay::PictureName(type);
  SetCount(count);
}

}  // namespace Viza
