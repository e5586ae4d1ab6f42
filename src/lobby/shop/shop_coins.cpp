/*
 * Fills the section's coin items with the current offers. Refresh runs once in Init and again
 * after each change of the player data, and it reads the offers anew each time.
 */
#include "lobby/shop/shop_coins.h"

#include "core/app_service.h"
#include "core/platform/customer_support_manager.h"
#include "lobby/shop/shop_coin_item.h"
#include "player/player_data_ready.h"
#include "rules/rewards/products_list.h"
#include "rules/title_data.h"

namespace Viza {

REGISTER_COMPONENT(ShopCoins);

/// The offers of the title data, or the built-in ones if it has none.
static std::vector<PredefinedShop::Coin> GetCoinOffers() {
  std::vector<PredefinedShop::Coin> offers;
  for (const Misc_CoinShopCoins& offer : TitleData::instance().garage().misc.coinShopCoins)
    offers.push_back({offer.diamond, offer.coin});
  // The built-in offers replace the list only as a whole; a short list from the title data isn't
  // filled up.
  if (offers.empty()) offers.assign(PredefinedShop::coins.begin(), PredefinedShop::coins.end());
  return offers;
}

void ShopCoins::Init() {
  playerDataChanged->Add(this, &ShopCoins::Refresh);
  Refresh();
}

void ShopCoins::Refresh() {
  const auto offers = GetCoinOffers();
  // With four offers and six items, the last two items are hidden. Offers beyond the number of
  // items aren't shown.
  for (std::size_t i = 0; i < items.size(); ++i) {
    const bool isOffered = i < offers.size();
    items[i]->Object().SetActive(isOffered);
    if (isOffered) items[i]->SetItem(static_cast<int>(i), offers[i].priceDiamonds, offers[i].coins);
  }
}

void ShopCoins::OnClickedInfoButton() { AppService::CustomerSupport().OpenCoinMarket(); }

}  // namespace Viza
