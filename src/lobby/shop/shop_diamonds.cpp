/*
 * Fills the diamond items from the fixed product list and marks the packs that a promotion
 * doubles. InitItems redraws the whole section, at the start and whenever the promotion changes.
 */
#include "lobby/shop/shop_diamonds.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/platform/customer_support_manager.h"
#include "lobby/shop/shop_diamond_item.h"
#include "player/backend/shop_component.h"
#include "player/bonus_promotion_helper.h"
#include "player/player_data.h"

namespace Viza {

REGISTER_COMPONENT(ShopDiamonds);

void ShopDiamonds::Init() {
  PlayerData::instance().BonusPromotionChanged.Add(this, &ShopDiamonds::InitItems);
  InitItems();
  // Requested last, so that the handler is already registered when an answer changes the
  // promotion.
  ShopComponent::CheckBonusPromotion();
}

void ShopDiamonds::InitItems() {
  bool isOnePlusOne = false;
  for (std::size_t i = 0; i < std::min(items.size(), ProductsList::diamonds.size()); ++i) {
    const ProductsList::Diamond& product = ProductsList::diamonds[i];
    const bool isDoubled = BonusPromotionHelper::IsOnePlusOne(product.id);
    // One doubled pack is enough to switch the heading for the whole section.
    isOnePlusOne |= isDoubled;
    items[i]->SetItem(product, static_cast<int>(i), isDoubled);
  }
  itemTitle->SetActive(!isOnePlusOne);
  eventObject->SetActive(isOnePlusOne);
}

void ShopDiamonds::OnClickedInfoButton() { AppService::CustomerSupport().OpenDiamondMarket(); }

// Doubles only the second product, so both kinds of pack can be compared.
void ShopDiamonds::PreviewDoubled() {
  PlayerData::instance().bonus_promotion = {
      .onePlusOne = {{.productId = std::string(ProductsList::diamonds[1].id)}}};
  InitItems();
}

}  // namespace Viza
