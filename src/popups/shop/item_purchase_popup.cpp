/*
 * Turns a reward and its price into the Purchase that the view displays; the view also receives
 * the action for a confirmation.
 */
#include "popups/shop/item_purchase_popup.h"

#include "rules/rewards/reward_type.h"
#include "rules/rewards/shop.h"
#include "rules/towers/viza_type.h"
#include "texts/shop.h"

namespace Viza {

REGISTER_COMPONENT(ItemPurchasePopup);

void ItemPurchasePopup::SetContent(const RewardItem& reward, PriceType price, int priceAmount, Action onYes) {
  // Null for a reward that isn't a VizaReward, in which case the tower becomes None. The reward
  // has to arrive by reference, as a copy would lose its derived type.
  const auto* tower = dynamic_cast<const VizaReward*>(&reward);
  SetContent({.type = reward.type,
              .amount = reward.amount,
              .tower = tower ? tower->vizaType : VizaType::None,
              .price = price,
              .priceAmount = priceAmount},
             std::move(onYes));
}

void ItemPurchasePopup::Preview() {
  SetTitle(Texts::dungeonHeart());
  RewardItem hearts;
  hearts.type = RewardType::DungeonHeart;
  hearts.amount = 3;
  SetContent(hearts, PriceType::Ruby, 15, {});
}

}  // namespace Viza
