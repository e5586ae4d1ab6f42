/*
 * Displays one diamond product with its store price, picture and tag. All of it is set in SetItem,
 * which can be repeated when a promotion starts or ends, because it sets every object on or off
 * explicitly.
 */
#include "lobby/shop/shop_diamond_item.h"

#include "core/popups/alert_popup.h"
#include "core/prices/currency_code_mapper.h"
#include "engine/format.h"
#include "texts/shop.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(ShopDiamondItem);

void ShopDiamondItem::SetItem(const ProductsList::Diamond& product, int index, bool isOnePlusOne) {
  title->text = Texts::GetDiamondItemName(product.diamonds);
  title->Object().SetActive(!isOnePlusOne);  // the doubled amount is shown in its place
  diamondAmount->text = ToText(product.diamonds);
  // A pack of 500 shows 1,000 here, with the plain 500 crossed out.
  diamondX2Amount->text = ToText(2 * product.diamonds);
  diamondX2Amount->Object().SetActive(isOnePlusOne);
  amountRedLine->SetActive(isOnePlusOne);
  price->text = CurrencyCodeMapper::GetStorePrice(product.id);
  icon->sprite = UIPools::GetImageSprite(Format("shop_diamond_{0}", index + 1));

  // Doubling outranks the product's own tag: a doubled "special" pack shows only the valuable tag.
  const bool isValuable = isOnePlusOne || product.extra == "valuable";
  valuable->SetActive(isValuable);
  special->SetActive(!isValuable && product.extra == "special");
  saleOff->SetActive(!isValuable && product.extra == "saleoff");
}

/// Only shows a message, because there is no store that sells diamonds.
void ShopDiamondItem::OnClick() { AlertPopup::Open(Texts::shopTitleDiamonds(), Texts::notForSale()); }

}  // namespace Viza
