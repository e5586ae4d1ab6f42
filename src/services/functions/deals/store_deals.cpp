#include <algorithm>
#include <limits>

#include "records/functions/deals.h"
#include "records/player_keys.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"
#include "services/functions/server_functions.h"
#include "services/random_picks.h"
#include "services/service_tables.h"

// Deals that are sold for money. There is no store, so players can only look at them.

namespace Viza::Functions {
namespace {

bool IsLegend(const InventoryViza& tower) { return RarityRule::GetRarity(tower.VizaType) == Rarity::Legend; }

/// The class level that the tower can reach with the player's cards.
int GetReachableLevel(const InventoryViza& tower) {
  constexpr int kUnlimitedCoins = std::numeric_limits<int>::max();
  return tower.ClassLevel + RarityRule::GetUpgradableLevel(RarityRule::GetRarity(tower.VizaType),
                                                           tower.ClassLevel, tower.Count, kUnlimitedCoins);
}

/// The store's product for towers of a rarity, and the minimum number of cards in the offer.
struct HotDealProduct {
  std::string_view product;
  int cards;
};
HotDealProduct GetHotDealProduct(Rarity rarity) {
  switch (rarity) {
    case Rarity::Legend:
      return {"dm.limited.pack12000", 10};
    case Rarity::Epic:
      return {"dm.limited.pack5900", 100};
    case Rarity::Rare:
      return {"dm.limited.pack1200", 150};
    default:
      return {"dm.limited.pack1200", 300};
  }
}

/// Offers enough cards for at least one more level than the player's own cards allow.
HotDealUpgradePackage MakeUpgradePackage(const InventoryViza& tower, int order, int expiresAt) {
  const Rarity rarity = RarityRule::GetRarity(tower.VizaType);
  const int next = RarityRule::GetSpentCostViza(rarity, GetReachableLevel(tower)) +
                   RarityRule::GetNextCostViza(rarity, GetReachableLevel(tower));
  const HotDealProduct goods = GetHotDealProduct(rarity);
  return {.order = order,
          .shopId = "hot" + std::to_string(order),
          .productId = std::string(goods.product),
          .towerType = tower.VizaType,
          .amount = std::max(next - tower.Count, goods.cards),
          .expiredAt = expiresAt};
}

/// Returns the player's offers. Creates new ones at most once a day, and only if the player owns a legendary
/// tower. The first call for an account creates no offers.
HotDealReply Handle(FunctionCall& call, const UpdateHotDeal&) {
  constexpr int kOfferLifetimeSeconds = 2 * 3'600, kOfferIntervalSeconds = 86'400;
  constexpr std::size_t kOfferCount = 3;
  auto deal = call.account.Read<PlayerData_HotDeal>(PlayerDataKey::hotDeal);
  const bool isFirst = deal.updatedAt == 0;
  if (!isFirst && call.now < deal.updatedAt + kOfferIntervalSeconds) return {std::move(deal)};
  auto towers = call.account.Read<std::vector<InventoryViza>>(PlayerDataKey::dices);
  const bool hasLegend = std::ranges::any_of(towers, IsLegend);
  if (!isFirst && !hasLegend) return {std::move(deal)};
  deal = {.updatedAt = call.now};
  std::erase_if(towers, [](const InventoryViza& tower) {
    return RarityRule::GetNextCostViza(RarityRule::GetRarity(tower.VizaType), GetReachableLevel(tower)) <= 0;
  });
  if (!isFirst)
    for (const InventoryViza& tower : PickSeveral(call.random, std::move(towers), kOfferCount))
      deal.upgradePackages.push_back(MakeUpgradePackage(tower, static_cast<int>(deal.upgradePackages.size()),
                                                        call.now + kOfferLifetimeSeconds));
  call.account.Write(PlayerDataKey::hotDeal, deal);
  return {std::move(deal)};
}
REGISTER_SERVER_FUNCTION(UpdateHotDeal)

BonusPromotionReply Handle(FunctionCall& call, const CheckBonusPromotion&) {
  PlayerData_BonusPromotion promotion{.updatedAt = call.now};
  for (const std::string& product : ServiceTables::Instance().promotions.onePlusOne)
    promotion.onePlusOne.push_back({.productId = product});
  return {std::move(promotion)};
}
REGISTER_SERVER_FUNCTION(CheckBonusPromotion)

/// Checks whether the client may show the package for this tower, and refuses if not.
EmptyReply Handle(FunctionCall& call, const CheckSupportPackageLegend1& request) {
  const auto& packages = TitleData::instance().garage().supportPackages;
  if (std::ranges::count(packages, request.ProductId, &GarageSupportPackage::productId) == 0)
    throw Refused("no such package");
  if (RarityRule::GetRarity(request.TowerName) != Rarity::Legend) throw Refused("not a legendary tower");
  const auto towers = call.account.Read<std::vector<InventoryViza>>(PlayerDataKey::dices);
  if (std::ranges::any_of(towers, [&](const auto& tower) { return tower.VizaType == request.TowerName; }))
    throw Refused("the player already owns this tower");
  return {};
}
REGISTER_SERVER_FUNCTION(CheckSupportPackageLegend1)

}  // namespace
}  // namespace Viza::Functions
