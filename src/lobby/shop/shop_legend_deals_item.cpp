/*
 * Fills one card with a tower offer and answers clicks on it. SetItem writes the whole content
 * each time, so a card can be given another offer without being cleared first. The click handler
 * works from what SetItem left behind: the collected flag and the title.
 */
#include "lobby/shop/shop_legend_deals_item.h"

#include "core/images/picture_colours.h"
#include "core/popups/alert_popup.h"
#include "core/popups/toast_message.h"
#include "core/prices/currency_code_mapper.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "texts/enum_texts.h"
#include "texts/rarity_texts.h"
#include "texts/shop.h"
#include "widgets/cards/rarity_back.h"
#include "widgets/cards/viza_gauge.h"
#include "widgets/goods/pending_cover.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(ShopLegendDealsItem);

void ShopLegendDealsItem::SetItem(const LegendDeal& deal) {
  // A name that matches no tower becomes None, and the texts and picture below are then looked up
  // for None.
  const VizaType type = ValueOf<VizaType>(deal.towerType).value_or(VizaType::None);
  const Rarity rarity = RarityRule::GetRarity(type);
  title->text = Texts::GetVizaInfo(type).name;
  rarityTitle->text = Texts::GetRarity(rarity);
  rarityTitle->colour = ColourOf(rarity);
  rarityBack->SetRarity(rarity);
  mainVizaImage->sprite = UIPools::GetVizaInventorySprite(type);
  mainVizaAmount->text = Format("x{0}", deal.amount);

  const auto owned = PlayerData::instance().GetViza(type);
  // A tower is either marked as new or has a gauge, depending on whether the player owns it.
  mainVizaNewObject->SetActive(!owned);
  mainVizaGauge->Object().SetActive(owned.has_value());
  if (owned) mainVizaGauge->SetGauge(rarity, owned->ClassLevel, owned->Count);

  // The price is looked up by the product's id, since the deal's amount counts cards and not
  // money.
  price->text = CurrencyCodeMapper::GetStorePrice(deal.productId);
  m_isCollected = deal.collected;
  priceBase->SetActive(!m_isCollected);
  collectedBase->SetActive(m_isCollected);
}

void ShopLegendDealsItem::SetRenewing(bool renewing) { renewingCover->SetPending(renewing); }

/// Only shows a message, because there is no store that sells the tower.
void ShopLegendDealsItem::OnClickBtn() {
  // Tested first, because the offer on the card may be about to be replaced.
  if (renewingCover->IsPending()) return;
  if (m_isCollected) return ToastMessage::instance()->ShowMessage(Texts::toastPurchasedLegendDeal());
  AlertPopup::Open(title->text.GetDisplayedText(), Texts::notForSale());
}

}  // namespace Viza
