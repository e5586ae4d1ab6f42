#include "battle/core/dungeon_store_goods.h"

#include <algorithm>

#include "battle/core/player.h"
#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/normal_tower_base.h"
#include "engine/format.h"
#include "engine/read_number.h"
#include "rules/constants/board.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_helper.h"
#include "rules/towers/viza_type.h"

namespace Viza {

using enum DungeonStoreGoodsType;

static constexpr DungeonStoreGoods storeGoods[]{
    {SoulEarningRateIncrease, 0.1f},
    {SoulAdd, 1000},
    {CriticalChanceIncrease, 0.005f},
    {CriticalDamageIncrease, 100},
    {TowerAllDamageIncrease, 0.05f},
    {TowerAllCooltimeDecrease, 0.05f},
    {TowerTypeDamageIncrease, 0.1f},
    {TowerTypeCooltimeDecrease, 0.1f},
    {TowerRowDamageIncrease, 0.1f},
    {TowerRowCooltimeDecrease, 0.07f},
    {TowerColumnDamageIncrease, 0.1f},
    {TowerColumnCooltimeDecrease, 0.07f},
    {KingTowerDamageIncrease, 1},
    {KingTowerSkillCooltimeDecrease, 0.1f},
    {KingTowerAttackRangeIncrease, 1},
    {MonsterMovementDecrease, 0.1f},
    {MonsterHPDecrease, 0.1f},
    {ConsumableChangeAll},
    {ConsumableSoulX10},
    {ComsumableSummonTowerSingleMaxDot},
    {ConsumableSummonTowerAllJokers},
    {.type = ConsumableBuyLand, .cost = 1000},
    {ConsumableAddDiamond, 10},
};

/// Goods that the store never offers.
static constexpr DungeonStoreGoodsType excludeGoodTypes[]{
    MonsterMovementDecrease,        MonsterHPDecrease, ConsumableChangeAll, ComsumableSummonTowerSingleMaxDot,
    ConsumableSummonTowerAllJokers, ConsumableBuyLand, ConsumableAddDiamond};
static const std::vector<DungeonStoreGoods>& OfferableGoods() {
  static const std::vector<DungeonStoreGoods> offered = [] {
    std::vector<DungeonStoreGoods> goods(std::begin(storeGoods), std::end(storeGoods));
    std::erase_if(goods, [](const auto& one) { return std::ranges::count(excludeGoodTypes, one.type) > 0; });
    return goods;
  }();
  return offered;
}

std::span<const DungeonStoreGoods> DungeonStoreGoodsList::All() { return storeGoods; }

DungeonStoreGoods DungeonStoreGoodsList::GetSingle(DungeonStoreGoodsType type) {
  const auto* found = std::ranges::find(storeGoods, type, &DungeonStoreGoods::type);
  return found == std::end(storeGoods) ? DungeonStoreGoods() : *found;
}

static constexpr int kMaxPurchasesPerGoods = 5;

/// Whether the kind damages monsters. The damage of some kinds isn't part of their basic stats.
static bool DealsDamage(VizaType type) {
  return NormalTowerBase::Make(type)->Stats().BaseDamage > 0 ||
         VizaHelper::GetFamily(type) == Family::Dealer || type == VizaType::Trap || type == VizaType::Virus;
}

/// Whether the goods would be useful to the player. Most goods can be bought only kMaxPurchasesPerGoods
/// times.
static bool CanOfferTo(const DungeonStoreGoods& goods, const Player& player) {
  switch (goods.type) {
    case SoulAdd:
    case ConsumableSoulX10:
      return true;
    case KingTowerSkillCooltimeDecrease:
      if (!player.VizaField.KingTower()->GetFirstActiveSkill()) return false;
      break;
    case TowerTypeCooltimeDecrease:
      if (NormalTowerBase::Make(goods.targetTowerType)->Stats().BaseCoolTime == 0) return false;
      break;
    case TowerTypeDamageIncrease:
      if (!DealsDamage(goods.targetTowerType)) return false;
      break;
    default:
      break;
  }
  return goods.level <= kMaxPurchasesPerGoods;
}

static DungeonStoreGoods CreateRandomGoods(const Player& player) {
  const std::vector<VizaType>& hand = player.GetHands();
  const auto randomBelow = [](std::size_t limit) {
    return RandomNumberGen::Next(0, static_cast<int>(limit));
  };
  DungeonStoreGoods goods = OfferableGoods()[static_cast<std::size_t>(randomBelow(OfferableGoods().size()))];
  if (goods.type == TowerTypeDamageIncrease || goods.type == TowerTypeCooltimeDecrease)
    goods.targetTowerType = hand[static_cast<std::size_t>(randomBelow(hand.size()))];
  if (goods.type == TowerRowDamageIncrease || goods.type == TowerRowCooltimeDecrease)
    goods.targetN = 1 + randomBelow(Constants::vizaFieldRow);
  if (goods.type == TowerColumnDamageIncrease || goods.type == TowerColumnCooltimeDecrease)
    goods.targetN = 1 + randomBelow(Constants::vizaFieldColumn);
  const auto isSameGoods = [&](const DungeonStoreGoods& one) { return one.HasSameTypeAndTarget(goods); };
  goods.level =
      1 + static_cast<int>(std::ranges::count_if(ParseBuyList(std::string(player.BuyList)), isSameGoods));
  return goods;
}

DungeonStoreGoods DungeonStoreGoodsList::GetRandom(const Player& player) {
  DungeonStoreGoods goods;
  do goods = CreateRandomGoods(player);
  while (!CanOfferTo(goods, player));
  return goods;
}

std::string GetEffectText(const DungeonStoreGoods& goods) {
  switch (goods.type) {
    case ConsumableBuyLand:
      return "";  // this offer has no effect value
    case SoulAdd:
      return Format("+{0:N0}", goods.effectiveValue);
    case CriticalDamageIncrease:
      return Format("+{0:N0}%", goods.effectiveValue);
    case ConsumableSoulX10:
      return "x10";
    default:
      return Format("+{0}%", ToText(goods.effectiveValue * 100, "0.0"));
  }
}

std::vector<DungeonStoreGoods> ParseBuyList(std::string_view buyList) {
  std::vector<DungeonStoreGoods> bought;
  const auto takeUntil = [](std::string_view& text, char at) {
    const std::string_view part = text.substr(0, text.find(at));
    text.remove_prefix(std::min(text.size(), part.size() + 1));
    return part;
  };
  while (!buyList.empty()) {
    std::string_view entry = takeUntil(buyList, ',');
    if (entry.empty()) continue;
    const auto number = [&] { return ReadNumber<int>(takeUntil(entry, '|')).value_or(0); };
    DungeonStoreGoods goods;
    goods.type = static_cast<DungeonStoreGoodsType>(number());
    goods.targetTowerType = static_cast<VizaType>(number());
    goods.targetN = number();
    bought.push_back(goods);
  }
  return bought;
}

static void Apply(Player& player, const DungeonStoreGoods& goods) {
  const float value = goods.effectiveValue * static_cast<float>(goods.level);
  switch (goods.type) {
    case SoulEarningRateIncrease:
      player.AddSPEarningRate = value;
      break;
    case SoulAdd:
      player.AddSPMine(static_cast<int>(goods.effectiveValue));
      break;
    case CriticalChanceIncrease:
      player.AddCriticalRate = value;
      break;
    case CriticalDamageIncrease:
      player.AddCriticalDamage = static_cast<int>(value);
      break;
    case TowerAllDamageIncrease:
      player.TowerDamageIncreaseRate = value;
      break;
    case TowerAllCooltimeDecrease:
      player.TowerCooltimeDecreaseRate = value;
      break;
    case TowerTypeDamageIncrease:
      player.SetTowerTypeDamageIncreaseRate(goods.targetTowerType, value);
      break;
    case TowerTypeCooltimeDecrease:
      player.SetTowerTypeCooltimeDecreaseRate(goods.targetTowerType, value);
      break;
    case TowerRowDamageIncrease:
      player.SetDamageIncreaseRateByRow(goods.targetN, value);
      break;
    case TowerRowCooltimeDecrease:
      player.SetCooltimeDecreaseRateByRow(goods.targetN, value);
      break;
    case TowerColumnDamageIncrease:
      player.SetDamageIncreaseRateByColumn(goods.targetN, value);
      break;
    case TowerColumnCooltimeDecrease:
      player.SetCooltimeDecreaseRateByColumn(goods.targetN, value);
      break;
    case KingTowerDamageIncrease:
      player.KingTowerDamageIncreaseRate = value;
      break;
    case KingTowerSkillCooltimeDecrease:
      player.KingTowerSkillCooltimeDecreaseRate = value;
      break;
    case KingTowerAttackRangeIncrease:
      player.KingTowerAttackRangeIncrease = value;
      break;
    case ConsumableSoulX10:
      player.AddSPMine(
          static_cast<int>(std::min<std::int64_t>(std::int64_t{9} * player.SP(), Constants::MaxSP)));
      break;
    case ConsumableBuyLand:
      player.AddSPMine(-goods.cost);
      break;
    default:
      break;
  }
}

void BuyItem(Player& player, const DungeonStoreGoods& goods, int wave) {
  const std::string& before = player.BuyList;
  player.BuyWave = wave;
  player.BuyList =
      Format("{0}{1}{2}|{3}|{4}", before, before.empty() ? "" : ",", static_cast<int>(goods.type),
             static_cast<int>(goods.targetTowerType), goods.targetN);
  Apply(player, goods);
}

}  // namespace Viza
