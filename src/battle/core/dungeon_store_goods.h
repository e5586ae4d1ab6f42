#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "rules/towers/tower_types.h"

namespace Viza {

class Player;

/// What a dungeon's store sells. The numbers are kept in the players' properties.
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

/// An offer. Some are for one kind of the hand only, or for one row or column.
struct DungeonStoreGoods {
  DungeonStoreGoodsType type{};
  float effectiveValue = 0;  // at each level
  int cost = 0;              // summon points
  int level = 1;
  VizaType targetTowerType{};
  int targetN = 0;  // from 1 on

  bool IsSameAs(const DungeonStoreGoods& other) const {
    return type == other.type && targetTowerType == other.targetTowerType && targetN == other.targetN;
  }
};

namespace DungeonStoreGoodsList {
/// Also what is never offered.
std::span<const DungeonStoreGoods> All();
/// At its first level, for nobody yet; of type None when there is no such upgrade.
DungeonStoreGoods GetSingle(DungeonStoreGoodsType type);
/// A random offer for a player. Buying the same again raises its level.
DungeonStoreGoods GetRandom(const Player& player);
}  // namespace DungeonStoreGoodsList

/// What the offer does, in a few signs: "+5%".
std::string GetEffectText(const DungeonStoreGoods& goods);

/// The purchases of a player as they are kept: "401|12|0,501|0|2".
std::vector<DungeonStoreGoods> ParseBuyList(std::string_view buyList);

/// Notes the purchase among the player's properties, and lets it act.
void BuyItem(Player& player, const DungeonStoreGoods& goods, int wave);

}  // namespace Viza
