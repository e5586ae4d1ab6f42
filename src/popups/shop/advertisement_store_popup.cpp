/*
 * Keeps a list of views in step with the products in the title data. Populate can be called
 * repeatedly, and OnFrame does so whenever the timer ticks.
 */
#include "popups/shop/advertisement_store_popup.h"

#include "core/content/example_content.h"
#include "player/player_data.h"
#include "popups/shop/advertisement_product_view.h"
#include "rules/title_data.h"

namespace Viza {

REGISTER_COMPONENT(AdvertisementStorePopup);

void AdvertisementStorePopup::Populate() {
  const std::vector<AdvertisementProduct>& products = TitleData::instance().garage().adProducts;
  // Views are added but never removed. If the list shrinks from 5 products to 3, the last two
  // views are hidden and kept for later.
  while (m_productViews.size() < products.size())
    m_productViews.emplace_back(
        Instantiate(productTemplate.name, list.Get()).Get<AdvertisementProductView>());
  for (std::size_t i = 0; i < m_productViews.size(); ++i) {
    m_productViews[i]->Object().SetActive(i < products.size());
    if (i < products.size()) m_productViews[i]->Bind(products[i]);
  }
}

/// Updates the products, because their daily limits are reset at midnight UTC.
void AdvertisementStorePopup::OnFrame() {
  if (m_updateTimer.TryTick()) Populate();
}

void AdvertisementStorePopup::Preview() {
  LoadExampleContent();
  // Recorded before Populate, which reads the counts.
  for (int i = 0; i < 2; ++i) PlayerData::instance().inAppAd.GetAdProductPurchaseInfo(4).Purchased();
  Populate();
}

}  // namespace Viza
