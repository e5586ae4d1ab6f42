#include <cmath>

#include "engine/read_number.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/rewards/products_list.h"
#include "rules/rewards/reward_amounts.h"
#include "rules/rewards/reward_type.h"
#include "services/content/content_validator.h"
#include "services/functions/grants.h"
#include "services/service_tables.h"
#include "texts/enum_texts.h"
#include "texts/shop.h"

// Checks of rewards and offers.

namespace Viza {

/// Checks a chest's name and titles. The name has to match the id, because screens find a chest by either.
void ContentValidator::ExpectChestName(const ChestItem& chest, const std::string& at) {
  Expect(!chest.name.empty(), at + ".name", "a name");
  Expect(ChestTypeHelper::FindChestType(chest.id) == ChestTypeHelper::FindChestType(chest.name), at + ".name",
         "a name that matches the id, not \"" + chest.name + '"');
  for (const LocalizedText& title : chest.titles)
    Expect(!title.value.empty(), at + ".titles", "a text in " + std::string(NameOf(title.language)));
}

/// Checks the chests in garage.json and the rewards in shop.json. Each chest in garage.json needs towers with
/// a chance of 100, so that it is never empty. The daily gift is an exception.
void ContentValidator::CheckChests() {
  const auto isCertain = [](const auto& entry) {
    return entry.chance >= 100 || (!entry.lvChances.empty() && std::ranges::min(entry.lvChances) >= 100);
  };
  const auto entry = [&](const auto& cards, const std::string& at) {
    Expect(cards.kind > 0 || !cards.lvKinds.empty(), at, "kind or lvKinds");
    Expect(cards.amountRange.size() == 2 || !cards.lvAmounts.empty(), at,
           "an amountRange with two values, or lvAmounts");
    Expect(cards.chance > 0 || !cards.lvChances.empty(), at, "chance or lvChances");
    Expect(std::ranges::is_sorted(cards.amountRange), at + ".amountRange", "the minimum before the maximum");
  };
  ExpectUnique(title.garage().chestItems, &ChestItem::id, "garage.json: chestItems");
  ExpectUnique(title.garage().chestItems, &ChestItem::name, "garage.json: chestItems");
  for (const ChestItem& chest : title.garage().chestItems) {
    const std::string at = "garage.json: " + chest.id;
    Expect(!ReadNumber<int>(chest.id), at,
           "an id that isn't a number, because numbers identify the chests of shop.json");
    for (const TowerChance& cards : chest.towers) entry(cards, at + ".towers");
    for (const KingTowerChance& cards : chest.kingTowers) entry(cards, at + ".kingTowers");
    for (const auto& [name, range] :
         {std::pair("coinRange", &chest.coinRange), std::pair("diamondRange", &chest.diamondRange)})
      Expect(range->empty() || (range->size() == 2 && std::ranges::is_sorted(*range)), at + "." + name,
             "a minimum and a maximum");
    Expect(std::ranges::any_of(chest.towers, isCertain) || chest.id == "dailyGift", at + ".towers",
           "an entry with a chance of 100");
    ExpectChestName(chest, at);
  }
  for (const auto& [type, name] : kValues<ChestType>) {
    if (type == ChestType::None || type >= ChestType::SeasonCommon) continue;
    const auto isOfType = [type = type](const ChestItem& chest) {
      return ChestTypeHelper::GetChestType(chest.id) == type;
    };
    Expect(std::ranges::any_of(title.garage().chestItems, isOfType), "garage.json: chestItems",
           "a chest of type " + std::string(name));
  }

  const Shop& shop = title.shop();
  const auto expectUniqueIds = [&](const auto&... lists) {
    const auto expectUniqueId = [&](const RewardItem& reward) {
      Expect(shop.all.at(reward.id) == &reward, "shop.json: " + std::to_string(reward.id), "a unique id");
    };
    (std::ranges::for_each(lists, expectUniqueId), ...);
  };
  expectUniqueIds(shop.currencyRewards, shop.vizaRewards, shop.kingTowerRewards, shop.chestRewards,
                  shop.emoticonRewards);
  for (const CurrencyReward& reward : shop.currencyRewards)
    Expect(FindRewardAmountField(reward.type), "shop.json: " + std::to_string(reward.id) + ".type",
           "a currency");
  const auto expectType = [&](const auto& rewards, RewardType type) {
    for (const auto& reward : rewards)
      Expect(reward.type == type, "shop.json: " + std::to_string(reward.id) + ".type",
             std::string(NameOf(type)));
  };
  expectType(shop.vizaRewards, RewardType::Viza);
  expectType(shop.kingTowerRewards, RewardType::KingTower);
  expectType(shop.emoticonRewards, RewardType::Emoticon);
  for (const auto& [id, reward] : shop.all)
    ExpectAmount(reward->type, reward->amount, "shop.json: " + std::to_string(id));
  for (const VizaReward& reward : shop.vizaRewards)
    Expect(reward.vizaType != VizaType{}, "shop.json: " + std::to_string(reward.id) + ".vizaType", "a tower");
  for (const EmoticonReward& reward : shop.emoticonRewards)
    Expect(!EmoticonExtensions::IsBuiltin(reward.emoticonType),
           "shop.json: " + std::to_string(reward.id) + ".emoticonType",
           "an emoticon that players don't have from the start");
  for (const KingTowerReward& reward : shop.kingTowerRewards)
    Expect(reward.kingTowerType != KingTowerType::None,
           "shop.json: " + std::to_string(reward.id) + ".kingTowerType", "a king");
  for (const ChestReward& chest : shop.chestRewards) {
    const std::string at = "shop.json: " + std::to_string(chest.id);
    Expect(ChestTypeHelper::IsChest(chest.type), at + ".type", "a chest");
    Expect(!chest.towers.empty() || !chest.kingTowers.empty(), at, "towers or kingTowers");
    const auto expectKindAndChance = [&](const auto& cards, const std::string& location) {
      Expect(cards.kind > 0 && cards.chance > 0, location, "kind and chance above 0");
    };
    ForEach(chest.towers, at + ".towers", expectKindAndChance);
    ForEach(chest.kingTowers, at + ".kingTowers", expectKindAndChance);
  }
}

void ContentValidator::CheckChestOffers() {
  const Garage& garage = title.garage();
  const std::string file = "garage.json: ";
  Expect(garage.quoriChestItems.size() <= 5, file + "quoriChestItems", "at most 5, which fit in the shop");
  ForEachRequired(garage.quoriChestItems, file + "quoriChestItems",
                  [&](const QuoriChestItem& offer, const auto& at) {
                    ExpectChest(offer.chestId, at + ".chestId");
                    const bool isFirst = &offer == &garage.quoriChestItems.front();
                    Expect(isFirst == (offer.chestId == "card"), at + ".chestId",
                           "the card chest in the first entry, and only there");
                    isFirst ? ExpectPrice(offer.price, {PriceType::CoopTicket}, at + ".price")
                            : ExpectPrice(offer.price, {PriceType::Coin, PriceType::Diamond}, at + ".price");
                  });
  const auto deal = [&](const DailyDealChestP& one, const std::string& at) {
    ExpectPrice(one.price, {PriceType::Coin, PriceType::Diamond, PriceType::Free}, at + ".price");
    if (one.type == RewardType::Chest) ExpectChest(one.chestId, at + ".chestId");
    if (one.type == RewardType::Chest || one.type == RewardType::Viza) return;
    ExpectChest(one.chestItem, at + ".chestItem");
    Expect(NameOf(one.type) == NameOf(one.currencyItem), at + ".currencyItem", "the same value as type");
  };
  ForEachRequired(garage.dailyDealChestItems.first, file + "dailyDealChestItems.first", deal);
  ForEachRequired(garage.dailyDealChestItems.normal, file + "dailyDealChestItems.normal", deal);
  ForEachRequired(garage.dailyDealChestItems.last, file + "dailyDealChestItems.last", deal);
}

/// Reports the chests in garage.json that no offer or reward contains. Leaves out chests of a type that the
/// code knows, because the code itself gives some of them to players.
void ContentValidator::ReportUnusedChests() {
  for (const ChestItem& chest : title.garage().chestItems)
    Expect(usedChests.contains(chest.id) || ChestTypeHelper::FindChestType(chest.id),
           "garage.json: " + chest.id,
           "an offer or a reward with this chestId, such as an entry of quoriChestItems");
}

void ContentValidator::CheckTrophyRoad() {
  const std::vector<GarageTrophyReward>& steps = title.garage().trophyRewards;
  const std::string location = "garage.json: trophyRewards";
  ExpectUnique(steps, &GarageTrophyReward::trophy, location);
  ExpectUnique(steps, &GarageTrophyReward::id, location);
  ForEachRequired(steps, location, [&](const GarageTrophyReward& step, const auto& at) {
    ExpectPrize(GetStepReward(step), at);
  });
}

void ContentValidator::CheckPackages() {
  const Garage& garage = title.garage();
  const auto review = [&]<class Package>(const std::vector<Package>& packages, const std::string& name,
                                         const auto& more) {
    const std::string location = "garage.json: " + name;
    ExpectUnique(packages, &Package::shopId, location);
    ForEach(packages, location, [&](const Package& package, const std::string& at) {
      ExpectProduct(package.productId, at + ".productId");
      if constexpr (requires { package.chestItems; })
        for (const CountableChest& chest : package.chestItems) ExpectChest(chest.chestId, at + ".chestItems");
      more(package, at);
    });
  };
  ExpectUnique(garage.commonPackages, &GarageCommonPackage::id, "garage.json: commonPackages");
  review(garage.commonPackages, "commonPackages", [&](const GarageCommonPackage& package, const auto& at) {
    Expect(Texts::GetOncePackageName(package.id) != Texts::invalidPackage(), at + ".id",
           "an id that Texts::GetOncePackageName knows, not \"" + package.id + '"');
  });
  ExpectUnique(garage.tierPackages, &GarageTierPackage::tier, "garage.json: tierPackages");
  review(garage.tierPackages, "tierPackages", [&](const GarageTierPackage& package, const auto& at) {
    Expect(package.tier > 0, at + ".tier", "a trophy tier");
  });
  review(garage.seasonPackages, "seasonPackages", [&](const GarageSeasonPackage& package, const auto& at) {
    for (const AddedTower& tower : package.towers)
      Expect(tower.towerType != VizaType{}, at + ".towers", "a towerType");
  });
  Expect(garage.supportPackages.size() <= 1, "garage.json: supportPackages",
         "at most one, because only one is offered");
  review(garage.supportPackages, "supportPackages", [&](const GarageSupportPackage& package, const auto& at) {
    for (const SupportPackageTower& tower : package.towers)
      Expect(tower.kind > 0, at + ".towers", "a kind above 0");
  });
  review(garage.legendDeals, "legendDeals", [](const auto&, const auto&) {});
}

void ContentValidator::CheckPrices() {
  const Garage& garage = title.garage();
  const GarageMisc& misc = garage.misc;
  const std::string file = "garage.json: ";
  ExpectUnique(garage.adProducts, &AdvertisementProduct::Id, file + "adProducts");
  Expect(garage.adProducts.size() <= 9, file + "adProducts", "at most 9, which fit on the screen");
  ForEachRequired(misc.coinForRefreshDailyDeal, file + "misc.coinForRefreshDailyDeal",
                  [&](const int& price, const std::string& at) {
                    const bool isFirst = &price == &misc.coinForRefreshDailyDeal.front();
                    Expect(isFirst || price > 0, at, "more than 0");
                  });
  const std::pair<const char*, const Misc_AmountPerTower*> kPrices[] = {
      {"coinPerViza", &misc.coinPerViza},
      {"diamondPerViza", &misc.diamondPerViza},
      {"coinPerTower", &misc.coinPerTower},
      {"diamondPerTower", &misc.diamondPerTower}};
  for (const auto& [name, prices] : kPrices)
    Expect(std::min({prices->common, prices->rare, prices->epic, prices->legend}) > 0, file + "misc." + name,
           "more than 0");
  Expect(misc.coinShopCoins.size() <= 3, file + "misc.coinShopCoins", "at most 3, which fit on the screen");
  // Packs are identified by their price.
  ExpectUnique(misc.coinShopCoins, &Misc_CoinShopCoins::diamond, file + "misc.coinShopCoins");
  ForEachRequired(misc.coinShopCoins, file + "misc.coinShopCoins",
                  [&](const Misc_CoinShopCoins& pack, const auto& at) {
                    Expect(std::min(pack.diamond, pack.coin) > 0, at, "more than 0");
                  });
  ForEachRequired(misc.winnerBoostSlots, file + "misc.winnerBoostSlots", [](float, const auto&) {});
  for (const std::string& product : tables.promotions.onePlusOne)
    Expect(ProductsList::GetDiamond(product), "promotions.json: onePlusOne",
           "product ids of diamond packs, not \"" + product + '"');
}

void ContentValidator::CheckGacha() {
  CheckGacha(title.gacha().quorin, "gacha.json: quorin");
  CheckGacha(title.gacha().platinum, "gacha.json: platinum");
  CheckGacha(title.gacha().legendary, "gacha.json: legendary");
  Expect(std::ranges::count(title.gacha().legendary.costs, 10, &AmountCost::amount) == 1,
         "gacha.json: legendary.costs", "exactly one price for 10 chests");
  for (const GachaChanceUpInfo& row : title.gacha().chanceUp) {
    ExpectDate(row.startDate, "gacha.json: chanceUp.startDate");
    ForEachRequired(row.groups, "gacha.json: chanceUp.groups",
                    [&](const GachaChanceUpTowers& group, const auto& at) {
                      Expect(!group.towerTypes.empty(), at + ".towerTypes", "a tower");
                    });
  }
}

void ContentValidator::CheckGacha(const GachaInfo& gacha, const std::string& file) {
  Expect(!gacha.costs.empty() && gacha.costs[0].amount == 1, file + ".costs",
         "the price of one chest as the first entry");
  for (const AmountCost& price : gacha.costs)
    ExpectPrice(price.cost.priceType, {PriceType::Diamond, PriceType::CoopTicket, PriceType::PlatinumTicket},
                file + ".costs.cost.priceType");
  float sum = 0;
  for (const RarityDistribution& share : gacha.probDists) sum += share.p;
  Expect(std::abs(sum - 1) < 0.0001f, file + ".probDists",
         "chances that add up to 1, not " + std::to_string(sum));
  ExpectUnique(gacha.guarantees, &RarityCount::rarity, file + ".guarantees");
  for (const RarityCount& guarantee : gacha.guarantees)
    Expect(std::ranges::count(gacha.probDists, guarantee.rarity, &RarityDistribution::rarity) > 0,
           file + ".guarantees",
           "a rarity that probDists contains, not " + std::string(NameOf(guarantee.rarity)));
}

}  // namespace Viza
