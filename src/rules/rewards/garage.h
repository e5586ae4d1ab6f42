#pragma once
#include <string>
#include <vector>

#include "rules/battles/coop_rule.h"
#include "rules/localized_text.h"
#include "rules/rewards/advertisement_types.h"
#include "rules/rewards/reward_records.h"

// The offers and chests that the operators define. TrophyRule and the server create each player's offers from
// them.

namespace Viza {

/// A currency that a chest could contain. Not used by the game.
struct CurrencyP {
  CurrencyType currencyType{};
  std::vector<int> amountRange;
  int p = 0;
};
BOOST_DESCRIBE_STRUCT(CurrencyP, (), (currencyType, amountRange, p))

/// Cards of one rarity in a chest. Lists with the prefix lv contain the values for chest levels 1, 2 and so
/// on; higher levels use the last value. The two values of a range are for the lowest and the highest trophy
/// tier.
struct TowerChance {
  Rarity rarity{};
  std::vector<int> lvKinds;
  std::vector<int> lvAmounts;
  std::vector<float> lvChances;
  int kind = 0;
  std::vector<int> amountRange;
  std::vector<VizaType> towerTypes;
  float chance = 0;
};
BOOST_DESCRIBE_STRUCT(TowerChance, (),
                      (rarity, lvKinds, lvAmounts, lvChances, kind, amountRange, towerTypes, chance))

struct KingTowerChance {
  Rarity rarity{};
  std::vector<int> lvKinds;
  std::vector<int> lvAmounts;
  std::vector<float> lvChances;
  int kind = 0;
  std::vector<int> amountRange;
  std::vector<KingTowerType> kingTowerTypes;
  float chance = 0;
};
BOOST_DESCRIBE_STRUCT(KingTowerChance, (),
                      (rarity, lvKinds, lvAmounts, lvChances, kind, amountRange, kingTowerTypes, chance))

/// The contents of a type of chest, not yet adjusted to a player's trophies.
struct ChestItem {
  std::string id;
  std::string name;
  std::vector<LocalizedText> titles;  // translated names
  std::vector<int> coinRange;
  std::vector<int> lvCoins;
  std::vector<int> diamondRange;
  std::vector<int> lvDiamonds;
  std::vector<CurrencyP> currencies;
  std::vector<KingTowerChance> kingTowers;
  std::vector<TowerChance> towers;
};
BOOST_DESCRIBE_STRUCT(ChestItem, (),
                      (id, name, titles, coinRange, lvCoins, diamondRange, lvDiamonds, currencies, kingTowers,
                       towers))

/// A chest that the shop sells.
struct QuoriChestItem {
  std::string type;
  Rarity rarity{};
  std::string chestId;
  PriceType price{};
  int priceAmount = 0;
};
BOOST_DESCRIBE_STRUCT(QuoriChestItem, (), (type, rarity, chestId, price, priceAmount))

/// A possible offer for a place of the daily deal.
struct DailyDealChestP {
  RewardType type{};
  Rarity rarity{};
  CurrencyType currencyItem{};
  std::string chestItem;
  std::string chestId;
  PriceType price{};
  int p = 0;  // weight
};
BOOST_DESCRIBE_STRUCT(DailyDealChestP, (), (type, rarity, currencyItem, chestItem, chestId, price, p))

/// The possible offers of the daily deal: for its first place, its last one and those in between.
struct DailyDealChestItem {
  std::vector<DailyDealChestP> first;
  std::vector<DailyDealChestP> last;
  std::vector<DailyDealChestP> normal;
};
BOOST_DESCRIBE_STRUCT(DailyDealChestItem, (), (first, last, normal))

/// A step of the trophy road. Accounts store the `id` of each step whose reward was taken, so steps can be
/// moved and changed.
struct GarageTrophyReward {
  std::string id;
  int trophy = 0;
  RewardType type{};
  std::string chestId;
  VizaType towerType{};
  KingTowerType kingTowerType{};
  int amount = 0;

  bool operator==(const GarageTrophyReward&) const = default;
};
BOOST_DESCRIBE_STRUCT(GarageTrophyReward, (), (id, trophy, type, chestId, towerType, kingTowerType, amount))

struct CountableChest {
  std::string chestId;
  std::string chestItem;
  int amount = 0;
};
BOOST_DESCRIBE_STRUCT(CountableChest, (), (chestId, chestItem, amount))

struct GarageCommonPackage {
  std::string id;
  int valuable = 0;
  std::string shopId;
  std::string productId;
  std::vector<CountableChest> chestItems;
  std::vector<CountableChest> countableChests;
  int coin = 0;
  int diamond = 0;
};
BOOST_DESCRIBE_STRUCT(GarageCommonPackage, (),
                      (id, valuable, shopId, productId, chestItems, countableChests, coin, diamond))

/// A package offered when the player reaches a trophy tier.
struct GarageTierPackage {
  int tier = 0;
  int valuable = 0;
  std::string shopId;
  std::string productId;
  std::vector<CountableChest> chestItems;
  std::vector<CountableChest> countableChests;
  int coin = 0;
  int diamond = 0;
};
BOOST_DESCRIBE_STRUCT(GarageTierPackage, (),
                      (tier, valuable, shopId, productId, chestItems, countableChests, coin, diamond))

struct GarageSeasonPackage {
  int id = 0;
  int tier = 0;
  int valuable = 0;
  std::string shopId;
  std::string productId;
  std::string banner;  // the name of a picture that the server provides
  std::vector<LocalizedText> titles;
  std::vector<AddedTower> towers;
  int coin = 0;
  int diamond = 0;
};
BOOST_DESCRIBE_STRUCT(GarageSeasonPackage, (),
                      (id, tier, valuable, shopId, productId, banner, titles, towers, coin, diamond))

struct SupportPackageTower {
  Rarity rarity{};
  int kind = 0;
  int amount = 0;
};
BOOST_DESCRIBE_STRUCT(SupportPackageTower, (), (rarity, kind, amount))

struct GarageSupportPackage {
  std::string shopId;
  std::string productId;
  std::vector<SupportPackageTower> towers;
};
BOOST_DESCRIBE_STRUCT(GarageSupportPackage, (), (shopId, productId, towers))

struct GarageLegendDeal {
  int id = 0;
  int amount = 0;
  std::string shopId;
  std::string productId;
};
BOOST_DESCRIBE_STRUCT(GarageLegendDeal, (), (id, amount, shopId, productId))

/// A product of the advertisement store. `LimitCount` is the number of purchases that a player can make per
/// day.
struct AdvertisementProduct {
  int Id = 0;
  AdProductTypes Type{};
  int Amount = 0;
  int LimitCount = 0;
};
BOOST_DESCRIBE_STRUCT(AdvertisementProduct, (), (Id, Type, Amount, LimitCount))

struct Misc_AmountPerTower {
  int common = 0;
  int rare = 0;
  int epic = 0;
  int legend = 0;
};
BOOST_DESCRIBE_STRUCT(Misc_AmountPerTower, (), (common, rare, epic, legend))

struct Misc_CoinShopCoins {
  int diamond = 0;
  int coin = 0;
};
BOOST_DESCRIBE_STRUCT(Misc_CoinShopCoins, (), (diamond, coin))

/// A player gets a support offer if the fraction of wins in their last `windowSize` duels against strangers
/// is below `winningRate`. Only won or lost duels since the previous offer count.
struct Misc_SupportPolicy {
  int windowSize = 0;
  float winningRate = 0;
};
BOOST_DESCRIBE_STRUCT(Misc_SupportPolicy, (), (windowSize, winningRate))

struct GarageMisc {
  int cardChestPerCoopTicket = CoopRule::CHEST_PER_TICKET;
  int diamondForChangeNickname = 0;
  std::vector<int> coinForRefreshDailyDeal;  // indexed by the number of refreshes already made that day
  Misc_AmountPerTower coinPerViza;
  Misc_AmountPerTower diamondPerViza;
  Misc_AmountPerTower coinPerTower;
  Misc_AmountPerTower diamondPerTower;
  std::vector<Misc_CoinShopCoins> coinShopCoins;
  int seasonUnlockAtTier = 4;
  Misc_SupportPolicy supportPolicy;
  std::vector<float> winnerBoostSlots;
  bool seasonPackage = false;  // whether season packages are sold
  bool infCoop = false;        // whether the season pass is shown with unlimited co-op games
};
BOOST_DESCRIBE_STRUCT(GarageMisc, (),
                      (cardChestPerCoopTicket, diamondForChangeNickname, coinForRefreshDailyDeal, coinPerViza,
                       diamondPerViza, coinPerTower, diamondPerTower, coinShopCoins, seasonUnlockAtTier,
                       supportPolicy, winnerBoostSlots, seasonPackage, infCoop))

struct Garage {
  std::vector<ChestItem> chestItems;
  std::vector<QuoriChestItem> quoriChestItems;
  DailyDealChestItem dailyDealChestItems;
  std::vector<GarageTrophyReward> trophyRewards;
  std::vector<GarageCommonPackage> commonPackages;
  std::vector<GarageTierPackage> tierPackages;
  std::vector<GarageSeasonPackage> seasonPackages;
  std::vector<GarageSupportPackage> supportPackages;
  std::vector<GarageLegendDeal> legendDeals;
  std::vector<AdvertisementProduct> adProducts;
  GarageMisc misc;

  /// Null if no product has the id.
  const AdvertisementProduct* GetProduct(int id) const;
};
BOOST_DESCRIBE_STRUCT(Garage, (),
                      (chestItems, quoriChestItems, dailyDealChestItems, trophyRewards, commonPackages,
                       tierPackages, seasonPackages, supportPackages, legendDeals, adProducts, misc))

}  // namespace Viza
