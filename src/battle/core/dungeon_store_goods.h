#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "rules/towers/tower_types.h"

namespace Viza {

class Player;

/// The goods of a dungeon's store. Their numeric values are stored in the players' properties.
enum class DungeonStoreGoodsType {
  None = 0,
  SoulEarningRateIncrease = 101,
  SoulAdd,
  CriticalChanceIncrease = 201,
  CriticalDamageIncrease,
  TowerAllDamageIncrease = 301,
  TowerAllCooltimeDecrease,
  TowerTypeDamageIncrease = 401,
  TowerTypeCooltimeDecrease,
  TowerRowDamageIncrease = 501,
  TowerRowCooltimeDecrease,
  TowerColumnDamageIncrease,
  TowerColumnCooltimeDecrease,
  KingTowerDamageIncrease = 601,
  KingTowerSkillCooltimeDecrease,
  KingTowerAttackRangeIncrease,
  MonsterMovementDecrease = 701,
  MonsterHPDecrease,
  ConsumableChangeAll = 801,
  ConsumableSoulX10,
  ComsumableSummonTowerSingleMaxDot,
  ConsumableSummonTowerAllJokers,
  ConsumableBuyLand,
  ConsumableAddDiamond
};
DESCRIBE_ENUM(DungeonStoreGoodsType, None, SoulEarningRateIncrease, SoulAdd, CriticalChanceIncrease,
              CriticalDamageIncrease, TowerAllDamageIncrease, TowerAllCooltimeDecrease,
              TowerTypeDamageIncrease, TowerTypeCooltimeDecrease, TowerRowDamageIncrease,
              TowerRowCooltimeDecrease, TowerColumnDamageIncrease, TowerColumnCooltimeDecrease,
              KingTowerDamageIncrease, KingTowerSkillCooltimeDecrease, KingTowerAttackRangeIncrease,
              MonsterMovementDecrease, MonsterHPDecrease, ConsumableChangeAll, ConsumableSoulX10,
              ComsumableSummonTowerSingleMaxDot, ConsumableSummonTowerAllJokers, ConsumableBuyLand,
              ConsumableAddDiamond)

/// An offer of the store. Some apply to only one kind of dice, one row or one column.
struct DungeonStoreGoods {
  DungeonStoreGoodsType type{};
  float effectiveValue = 0;  // the effect of one purchase
  int cost = 0;              // in summon points
  int level = 1;
  VizaType targetTowerType{};
  int targetN = 0;  // row or column, from 1

  bool HasSameTypeAndTarget(const DungeonStoreGoods& other) const {
    return type == other.type && targetTowerType == other.targetTowerType && targetN == other.targetN;
  }
};

namespace DungeonStoreGoodsList {
/// Returns all goods, including those that are never offered.
std::span<const DungeonStoreGoods> All();
/// Returns the goods of a type, at level 1 and without a target. If there are none, the result has the type
/// None.
DungeonStoreGoods GetSingle(DungeonStoreGoodsType type);
/// Returns a random offer for the player. Its level rises each time the player buys the same goods.
DungeonStoreGoods GetRandom(const Player& player);
}  // namespace DungeonStoreGoodsList

/// Returns a short text such as "+5.0%".
std::string GetEffectText(const DungeonStoreGoods& goods);

/// Parses the list of a player's purchases, such as "401|12|0,501|0|2": type, kind of dice, and row or
/// column.
std::vector<DungeonStoreGoods> ParseBuyList(std::string_view buyList);

/// Adds the goods to the player's list of purchases and applies their effect. Charges no summon points,
/// except for ConsumableBuyLand.
void BuyItem(Player& player, const DungeonStoreGoods& goods, int wave);

}  // namespace Viza
