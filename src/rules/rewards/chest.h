#pragma once
#include <array>
#include <string>
#include <vector>

#include "rules/rewards/reward_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

struct ChestCurrency {
  CurrencyType currencyType{};
  int amount = 0;
  int p = 0;  // probability in percent
};
BOOST_DESCRIBE_STRUCT(ChestCurrency, (), (currencyType, amount, p))

/// Tower cards that a chest can contain: `amount` cards in total, of up to `kind` different towers.
struct ChestViza {
  Rarity rarity{};
  int kind = 0;
  int amount = 0;
  float chance = 0;
  std::vector<VizaType> vizaTypes;  // the possible towers; if empty, those of `rarity`

  bool IsGuranteed() const { return !vizaTypes.empty(); }
};
BOOST_DESCRIBE_STRUCT(ChestViza, (), (rarity, kind, amount, chance, vizaTypes))

struct ChestKingTower {
  Rarity rarity{};
  int kind = 0;
  int amount = 0;
  float chance = 0;
  std::vector<KingTowerType> kingTowerTypes;

  bool IsGuranteed() const { return !kingTowerTypes.empty(); }
};
BOOST_DESCRIBE_STRUCT(ChestKingTower, (), (rarity, kind, amount, chance, kingTowerTypes))

/// The possible contents of a chest.
struct Chest {
  std::string id;
  int coin = 0;
  int diamond = 0;
  std::vector<ChestCurrency> currencies;
  std::vector<ChestViza> towers;
  std::vector<ChestKingTower> kingTowers;

  bool ContainsCoin() const { return ContainsCurrency(coin, CurrencyType::Coin); }
  bool ContainsDiamond() const { return ContainsCurrency(diamond, CurrencyType::Diamond); }

  /// The minimum and maximum number of coins or diamonds in the chest. Assumes that the chest never gives two
  /// entries of `currencies` with the same currency.
  std::array<int, 2> CoinRange() const { return GetCurrencyRange(coin, CurrencyType::Coin); }
  std::array<int, 2> DiamondRange() const { return GetCurrencyRange(diamond, CurrencyType::Diamond); }

 private:
  bool ContainsCurrency(int fixed, CurrencyType type) const;
  std::array<int, 2> GetCurrencyRange(int fixed, CurrencyType type) const;
};
BOOST_DESCRIBE_STRUCT(Chest, (), (id, coin, diamond, currencies, towers, kingTowers))

/// A step of the trophy road.
struct TrophyReward {
  int trophy = 0;
  RewardType type{};
  int amount = 0;
  std::string name;
  Chest chest;
  VizaType vizaType{};
  KingTowerType kingTowerType{};

  int RewardAmount() const { return amount; }
};
BOOST_DESCRIBE_STRUCT(TrophyReward, (), (trophy, type, amount, name, chest, vizaType, kingTowerType))

/// A chest that the shop offers.
struct QuoriChest {
  int id = 0;
  Rarity rarity{};
  std::string name;
  Chest chest;
  PriceType price{};
  int priceAmount = 0;
};
BOOST_DESCRIBE_STRUCT(QuoriChest, (), (id, rarity, name, chest, price, priceAmount))

// The chests of a package. The server only sets the `id` and `amount` of a RevaluatedCountableChest, and
// leaves its contents empty.

struct RevaluatedTowerChance {
  Rarity rarity{};
  int kind = 0;
  int amount = 0;
  std::vector<VizaType> towerTypes;
  float chance = 0;
};
BOOST_DESCRIBE_STRUCT(RevaluatedTowerChance, (), (rarity, kind, amount, towerTypes, chance))

struct RevaluatedChestItem {
  int coin = 0;
  std::vector<RevaluatedTowerChance> towers;
};
BOOST_DESCRIBE_STRUCT(RevaluatedChestItem, (), (coin, towers))

struct RevaluatedCountableChest {
  std::string id;
  std::string name;
  RevaluatedChestItem chest;
  int amount = 0;
};
BOOST_DESCRIBE_STRUCT(RevaluatedCountableChest, (), (id, name, chest, amount))

}  // namespace Viza
