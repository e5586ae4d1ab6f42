/*
 * Converts the various deals into one PackageOffer, so that the display code can treat them alike.
 * The two package deals share a template, which puts coins and diamonds before the chests; a
 * season package puts its towers after the currencies. The presence of a product id decides where
 * the price comes from. Offers tied to the season take their end from the title data instead of
 * from the deal.
 */
#include "widgets/goods/package_offer.h"

#include <algorithm>
#include <ranges>

#include "core/prices/currency_code_mapper.h"
#include "records/deals.h"
#include "rules/rewards/garage.h"
#include "rules/rewards/products_list.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "texts/enum_texts.h"
#include "texts/shop.h"
#include "texts/text_formats.h"

namespace Viza {

// The comparison is strict: an offer is still valid in the second of expiredAt and has expired one
// second later.
bool PackageOffer::HasExpired() const { return expiredAt < TimeHelper::NowTimestamp(); }

std::string PackageOffer::Price() const {
  // With a product id, the price is looked up for the store and priceAmount is ignored. Otherwise
  // it is priceAmount as a formatted number, without the currency, which the caller has to show.
  return IsForRealMoney() ? CurrencyCodeMapper::GetStorePrice(productId) : Texts::GetCommonInt(priceAmount);
}

// Amounts of zero or less add no entry. A package with 500 diamonds and no coins therefore begins
// with the diamonds.
static void AddCurrencies(PackageOffer& offer, int coin, int diamond) {
  if (coin > 0) offer.rewards.push_back({.type = RewardType::Coin, .amount = coin});
  if (diamond > 0) offer.rewards.push_back({.type = RewardType::Diamond, .amount = diamond});
}

/// Returns an offer with the data that TierPackageDeal and OncePackageDeal have in common. It contains the
/// deal's chests in reverse order.
template <class Deal>
static PackageOffer OfferOfPackage(ShopSpecialItemType type, const Deal& deal) {
  PackageOffer offer{.type = type,
                     .shopId = deal.shopId,
                     .productId = deal.productId,
                     .valuable = deal.valuable,
                     .expiredAt = deal.expiredAt};
  AddCurrencies(offer, deal.coin, deal.diamond);
  // The rewards are displayed in the order of this list, so the deal's last chest comes first:
  // diamond, gold becomes gold, diamond.
  for (const RevaluatedCountableChest& chest : deal.chestItems | std::views::reverse)
    offer.rewards.push_back({.type = RewardType::Chest, .amount = chest.amount, .chestId = chest.id});
  return offer;
}

PackageOffer OfferOf(const TierPackageDeal& deal) {
  PackageOffer offer = OfferOfPackage(ShopSpecialItemType::TierPackage, deal);
  offer.title = Texts::GetSpecialPackageName(deal.tier);
  offer.background = "shop/offer_tier";
  return offer;
}

PackageOffer OfferOf(const OncePackageDeal& deal) {
  PackageOffer offer = OfferOfPackage(ShopSpecialItemType::OncePackage, deal);
  offer.title = Texts::GetOncePackageName(deal.onceId);
  // The starter package is recognised by its shop id and has its own background; the others share
  // the default one.
  offer.background = deal.shopId == "starter" ? "shop/offer_starter" : "shop/offer_default";
  offer.isOneTimeOffer = true;
  return offer;
}

PackageOffer OfferOf(const ExtraDeal& deal) {
  // The id becomes part of a picture's name, so only ids that have a picture may be used: "epic"
  // gives "shop/offer_epic", while an id not listed here gives "shop/offer_default".
  const bool hasPicture = deal.extraId == "legend" || deal.extraId == "epic";
  // No product id is set, which makes IsForRealMoney() false and the price come from priceAmount.
  // ShopSpecialItem reads the first reward of such an offer, so the list must contain the chest.
  return {.type = ShopSpecialItemType::ExtraDeal,
          .shopId = deal.extraId,
          .title = std::string(Texts::GetChestName(deal.chestId)),
          .background = "shop/offer_" + (hasPicture ? deal.extraId : "default"),
          .priceType = deal.priceType,
          .priceAmount = deal.priceAmount,
          .expiredAt = deal.expiredAt,
          .rewards = {{.type = RewardType::Chest, .amount = 1, .chestId = deal.chestId}}};
}

// The result is copied into the offer, so an offer that was built earlier keeps its end even if
// the season data changes.
static int SeasonEndTimestamp() { return TimeHelper::ToTimestamp(TitleData::instance().season().EndDate()); }

PackageOffer OfferOf(const GarageSeasonPackage& package) {
  PackageOffer offer{.type = ShopSpecialItemType::SeasonPackage,
                     .shopId = package.shopId,
                     .productId = package.productId,
                     .title = std::string(Texts::GetSeasonPackageName(package.id)),
                     .background = "shop/offer_legend",
                     .banner = package.banner,
                     .valuable = package.valuable,
                     .expiredAt = SeasonEndTimestamp()};
  AddCurrencies(offer, package.coin, package.diamond);
  for (const AddedTower& tower : package.towers)
    offer.rewards.push_back({.type = RewardType::Tower,
                             .amount = tower.amount,
                             .towerType = tower.towerType,
                             .limitedId = tower.limitedId});
  return offer;
}

// The title stays empty on purpose: ShopSpecialItem shows the ribbon of the pass when it finds no
// title. The offer has no rewards either, so its contents are empty.
PackageOffer OfferOfPass() {
  return {.type = ShopSpecialItemType::PassQuori,
          .productId = std::string(ProductsList::PassQuori().id),
          .background = "shop/offer_default",
          .banner = TitleData::instance().season().banner.passQuoriShop,
          .expiredAt = SeasonEndTimestamp()};
}

}  // namespace Viza
