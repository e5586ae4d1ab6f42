#include <algorithm>

#include "records/functions/deals.h"
#include "records/functions/shop.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "services/functions/deals/daily_deal.h"
#include "services/functions/grants.h"
#include "services/functions/unlocked_contents.h"

// Packages are sold for money, and there is no store, so players can only look at them. Deals that cost coins
// or diamonds can be bought.

namespace Viza::Functions {
namespace {

constexpr std::string_view kSpecialDealKey = ".special_deal";

/// Copies the contents of a package into the deal that is offered to the player. `expiresAt` is in Unix
/// seconds.
template <class Deal, class Package>
void FillFromPackage(Deal& deal, const Package& package, int expiresAt) {
  deal.valuable = package.valuable;
  deal.shopId = package.shopId;
  deal.productId = package.productId;
  deal.coin = package.coin;
  deal.diamond = package.diamond;
  deal.expiredAt = expiresAt;
  for (const CountableChest& chest : package.chestItems)
    deal.chestItems.push_back({.id = chest.chestId, .amount = chest.amount});
}

/// Offers the next package that the player hasn't been offered yet. Returns whether there is a new deal.
/// Offers nothing while the previous offer is still open, because the lobby shows only the first deal of the
/// list. Also offers nothing before the feature `StarterPack` is open.
bool TryOfferNextOncePackage(const FunctionCall& call, PlayerData_SpecialDeal& special) {
  constexpr int kOfferLifetimeDays = 7;
  if (!HasUnlocked(call.account, SealedContentsTypes::StarterPack)) return false;
  std::vector<OncePackageDeal>& deals = special.oncePackageDeals;
  if (!deals.empty() && !deals.front().purchased && deals.front().expiredAt > call.now) return false;
  const auto& packages = TitleData::instance().garage().commonPackages;
  const auto next = std::ranges::find_if(packages, [&](const GarageCommonPackage& package) {
    return std::ranges::count(deals, package.id, &OncePackageDeal::onceId) == 0;
  });
  if (next == packages.end()) return false;
  OncePackageDeal deal{.id = static_cast<int>(deals.size()), .onceId = next->id};
  FillFromPackage(deal, *next, call.now + kOfferLifetimeDays * kSecondsPerDay);
  deals.insert(deals.begin(), std::move(deal));
  return true;
}

/// Offers the package of the player's tier, unless they have been offered one of this tier or a higher one.
/// Returns whether there is a new deal.
bool TryOfferTierPackage(const FunctionCall& call, PlayerData_SpecialDeal& special, int tier) {
  constexpr int kOfferLifetimeDays = 3;
  const auto& packages = TitleData::instance().garage().tierPackages;
  const auto package = std::ranges::find(packages, tier, &GarageTierPackage::tier);
  const auto hasSameOrHigherTier = [tier](const TierPackageDeal& deal) { return deal.tier >= tier; };
  if (package == packages.end() || std::ranges::any_of(special.tierPackageDeals, hasSameOrHigherTier))
    return false;
  TierPackageDeal deal{.id = tier, .tier = tier};
  FillFromPackage(deal, *package, call.now + kOfferLifetimeDays * kSecondsPerDay);
  special.tierPackageDeals.insert(special.tierPackageDeals.begin(), std::move(deal));
  return true;
}

/// The value of a chest in coins or diamonds: the price of its cards, and the coins that it contains for this
/// player.
int GetFullChestValue(const std::string& chestId, PriceType price, int trophies) {
  constexpr int kCoinsPerDiamond = 50;
  const auto chest = TrophyRule::GetChest(TitleData::instance().garage(), chestId, trophies, 0);
  const int coins = chest ? chest->coin : 0;
  return GetChestCardsPrice(chestId, price) +
         (price == PriceType::Diamond ? coins / kCoinsPerDiamond : coins);
}

/// Every few days, offers a chest below its value for one day: alternately for coins and for diamonds.
/// Returns whether there is a new deal.
bool TryOfferDiscountedChest(const FunctionCall& call, PlayerData_SpecialDeal& special, int trophies) {
  constexpr int kMinTier = 2, kDaysBetweenOffers = 2, kPricePercent = 70, kPriceStep = 10;
  const bool hasHadOffer = !special.extraDeals.empty();
  if (TrophyRule::GetTier(trophies) < kMinTier ||
      (hasHadOffer && special.extraDeals.front().expiredAt + kDaysBetweenOffers * kSecondsPerDay > call.now))
    return false;
  const bool isForCoins = !hasHadOffer || special.extraDeals.front().priceType == PriceType::Diamond;
  const std::string chest = isForCoins ? "epic" : "legend";
  const PriceType price = isForCoins ? PriceType::Coin : PriceType::Diamond;
  special.extraDeals = {{.id = 2,
                         .type = "chest",
                         .extraId = chest,
                         .chestId = chest,
                         .priceType = price,
                         .priceAmount = GetFullChestValue(chest, price, trophies) * kPricePercent / 100 /
                                        kPriceStep * kPriceStep,
                         .expiredAt = call.now + kSecondsPerDay}};
  return true;
}

SpecialDealReply Handle(FunctionCall& call, const CheckSpecialDeal&) {
  auto deal = call.account.Read<PlayerData_SpecialDeal>(kSpecialDealKey);
  if (deal.updatedAt > call.now) deal.extraDeals.clear();  // the server's clock was ahead at the last update
  const int trophies = call.account.Read<PlayerData_Player>(PlayerDataKey::player).battle_trophy;
  const int tier = TrophyRule::GetTier(trophies);
  bool hasChanged = deal.lastTier != tier;
  hasChanged |= TryOfferNextOncePackage(call, deal);
  hasChanged |= TryOfferTierPackage(call, deal, tier);
  hasChanged |= TryOfferDiscountedChest(call, deal, trophies);
  deal.lastTier = tier;
  deal.updatedAt = call.now;  // the client requests the deals again when this is too old
  call.account.Write(kSpecialDealKey, deal);
  return {std::move(deal), hasChanged};
}
REGISTER_SERVER_FUNCTION(CheckSpecialDeal)

GrantedRewards Handle(FunctionCall& call, const BuyExtraDeal& request) {
  auto special = call.account.Read<PlayerData_SpecialDeal>(kSpecialDealKey);
  const auto deal = std::ranges::find(special.extraDeals, request.extraId, &ExtraDeal::extraId);
  if (deal == special.extraDeals.end() || deal->expiredAt <= call.now || deal->purchased)
    throw Refused(std::string(kOfferChanged));
  Pay(call, deal->priceType, deal->priceAmount);
  deal->purchased = true;
  call.account.Write(kSpecialDealKey, special);
  return MakeGrantReply({Grant(call, {.type = RewardType::Chest, .amount = 1, .chestId = deal->chestId})});
}
REGISTER_SERVER_FUNCTION(BuyExtraDeal)

}  // namespace
}  // namespace Viza::Functions
