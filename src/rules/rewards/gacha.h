#pragma once
#include <string>
#include <vector>

#include "rules/rewards/reward_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

DEFINE_ENUM(GachaChestType, None, Quorin, Platinum, Legendary)

DEFINE_ENUM(GachaChanceUpType, None, Legendary)

struct PriceAmount {
  PriceType priceType{};
  int amount = 0;

  static PriceAmount Empty() { return {}; }
};
BOOST_DESCRIBE_STRUCT(PriceAmount, (), (priceType, amount))

struct RarityDistribution {
  Rarity rarity = Rarity::None;
  float p = 0;
  bool chanceUp = false;  // true: only for towers whose chance is raised today
  int amount = 1;
};
BOOST_DESCRIBE_STRUCT(RarityDistribution, (), (rarity, p, chanceUp, amount))

/// A rarity that is guaranteed on every `count`-th pull.
struct RarityCount {
  Rarity rarity = Rarity::None;
  int count = 0;
};
BOOST_DESCRIBE_STRUCT(RarityCount, (), (rarity, count))

/// The price of `amount` pulls at once.
struct AmountCost {
  int amount = 0;
  PriceAmount cost;
};
BOOST_DESCRIBE_STRUCT(AmountCost, (), (amount, cost))

struct GachaInfo {
  std::vector<RarityDistribution> probDists;
  std::vector<RarityCount> guarantees;
  std::vector<AmountCost> costs;
  int adCooltime = 0;  // seconds; not used by the game
  GachaChanceUpType chanceUpType{};
};
BOOST_DESCRIBE_STRUCT(GachaInfo, (), (probDists, guarantees, costs, adCooltime, chanceUpType))

struct GachaChanceUpTowers {
  std::vector<VizaType> towerTypes;
};
BOOST_DESCRIBE_STRUCT(GachaChanceUpTowers, (), (towerTypes))

/// Groups of towers whose chance is raised in turn, each for one day. The days are counted from `startDate`.
struct GachaChanceUpInfo {
  GachaChanceUpType type{};
  std::string startDate = "2023-11-13T00:00Z";
  std::vector<GachaChanceUpTowers> groups;
};
BOOST_DESCRIBE_STRUCT(GachaChanceUpInfo, (), (type, startDate, groups))

/// The combined chance of `towers` is `rate` times the combined chance of the other towers of this rarity.
struct GachaLowChanceInfo {
  Rarity rarity = Rarity::None;
  std::vector<VizaType> towers;
  float rate = 1;
};
BOOST_DESCRIBE_STRUCT(GachaLowChanceInfo, (), (rarity, towers, rate))

struct TitleData_Gacha {
  GachaInfo quorin;
  GachaInfo platinum;
  GachaInfo legendary;
  std::vector<GachaChanceUpInfo> chanceUp;
  std::vector<GachaLowChanceInfo> lowChance;
};
BOOST_DESCRIBE_STRUCT(TitleData_Gacha, (), (quorin, platinum, legendary, chanceUp, lowChance))

}  // namespace Viza
