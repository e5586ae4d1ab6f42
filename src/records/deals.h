#pragma once
#include <string>
#include <vector>

#include "rules/rewards/chest.h"

// Offers that the server makes to the player. Times are Unix seconds.

namespace Viza {

/// An item of a deal, with its price.
struct CommonReward {
  int id = 0;
  RewardType type{};
  Rarity rarity{};
  std::string name;
  Chest chest;
  PriceType price{};
  VizaType vizaType{};
  int amount = 0;
  int priceAmount = 0;
  bool collected = false;
};
BOOST_DESCRIBE_STRUCT(CommonReward, (),
                      (id, type, rarity, name, chest, price, vizaType, amount, priceAmount, collected))

struct PlayerData_DailyDeal {
  int updatedAt = 0;
  int refreshCount = 0;
  int nextRefreshTimestamp = 0;
  std::vector<CommonReward> deals;
};
BOOST_DESCRIBE_STRUCT(PlayerData_DailyDeal, (), (updatedAt, refreshCount, nextRefreshTimestamp, deals))

struct PlayerData_FreeDiamondDeal {
  int updatedAt = 0;
  int activeAt = 0;
  int earned = 0;
  int remaining = 0;
  int amount = 0;
  int nextTimestamp = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerData_FreeDiamondDeal, (),
                      (updatedAt, activeAt, earned, remaining, amount, nextTimestamp))

/// Cards of a legendary tower, sold for real money.
struct LegendDeal {
  int id = 0;
  std::string rarity;
  std::string towerType;
  int amount = 0;
  std::string shopId;
  std::string productId;
  bool collected = false;
};
BOOST_DESCRIBE_STRUCT(LegendDeal, (), (id, rarity, towerType, amount, shopId, productId, collected))

struct PlayerData_LegendDeal {
  int updatedAt = 0;
  int refreshCount = 0;
  int nextRefreshTimestamp = 0;
  std::vector<LegendDeal> deals;
};
BOOST_DESCRIBE_STRUCT(PlayerData_LegendDeal, (), (updatedAt, refreshCount, nextRefreshTimestamp, deals))

struct PlayerData_EmoticonDeal {
  int nextRefreshTimestamp = 0;
  std::vector<Emoticon::Types> deals;

  bool NeedRefresh() const;
};
BOOST_DESCRIBE_STRUCT(PlayerData_EmoticonDeal, (), (nextRefreshTimestamp, deals))

/// A package that is offered to each player only once.
struct OncePackageDeal {
  int id = 0;
  std::string onceId;  // "starter" for the starter pack
  int valuable = 0;
  std::string shopId;
  std::string productId;
  std::vector<RevaluatedCountableChest> chestItems;
  int coin = 0;
  int diamond = 0;
  int expiredAt = 0;
  bool purchased = false;
};
BOOST_DESCRIBE_STRUCT(OncePackageDeal, (),
                      (id, onceId, valuable, shopId, productId, chestItems, coin, diamond, expiredAt,
                       purchased))

/// A package offered to players who have reached a trophy tier.
struct TierPackageDeal {
  int id = 0;
  int tier = 0;
  int valuable = 0;
  std::string shopId;
  std::string productId;
  std::vector<RevaluatedCountableChest> chestItems;
  int coin = 0;
  int diamond = 0;
  int expiredAt = 0;
  bool purchased = false;
};
BOOST_DESCRIBE_STRUCT(TierPackageDeal, (),
                      (id, tier, valuable, shopId, productId, chestItems, coin, diamond, expiredAt,
                       purchased))

struct ExtraDeal {
  int id = 0;
  std::string type;
  std::string extraId;
  std::string chestId;
  PriceType priceType{};
  int priceAmount = 0;
  int expiredAt = 0;
  bool purchased = false;
};
BOOST_DESCRIBE_STRUCT(ExtraDeal, (),
                      (id, type, extraId, chestId, priceType, priceAmount, expiredAt, purchased))

struct PlayerData_SpecialDeal {
  int updatedAt = 0;
  int lastTier = 0;  // the player's trophy tier at the last check
  std::vector<OncePackageDeal> oncePackageDeals;
  std::vector<TierPackageDeal> tierPackageDeals;
  std::vector<ExtraDeal> extraDeals;
};
BOOST_DESCRIBE_STRUCT(PlayerData_SpecialDeal, (),
                      (updatedAt, lastTier, oncePackageDeals, tierPackageDeals, extraDeals))

/// The reward for watching an advertisement, offered to a player who has won few of their last duels.
struct PlayerData_SupportDeal {
  bool activated = false;
  int activatedAt = 0;
  std::vector<CommonReward> rewards;
};
BOOST_DESCRIBE_STRUCT(PlayerData_SupportDeal, (), (activated, activatedAt, rewards))

/// A store product whose first purchase gives double contents.
struct BonusPromotion {
  std::string productId;
  bool used = false;
  int usedAt = 0;
};
BOOST_DESCRIBE_STRUCT(BonusPromotion, (), (productId, used, usedAt))

struct PlayerData_BonusPromotion {
  int updatedAt = 0;
  std::vector<BonusPromotion> onePlusOne;
};
BOOST_DESCRIBE_STRUCT(PlayerData_BonusPromotion, (), (updatedAt, onePlusOne))

/// Cards of one tower, sold for real money for a short time.
struct HotDealUpgradePackage {
  int order = 0;
  std::string shopId;
  std::string productId;
  VizaType towerType{};
  int amount = 0;
  int expiredAt = 0;
  bool purchased = false;
};
BOOST_DESCRIBE_STRUCT(HotDealUpgradePackage, (),
                      (order, shopId, productId, towerType, amount, expiredAt, purchased))

struct PlayerData_HotDeal {
  int updatedAt = 0;
  std::vector<HotDealUpgradePackage> upgradePackages;
};
BOOST_DESCRIBE_STRUCT(PlayerData_HotDeal, (), (updatedAt, upgradePackages))

}  // namespace Viza
