#include "rules/towers/rarity_rule.h"

#include "rules/title_data.h"
#include "rules/towers/tower_growth.h"
#include "rules/towers/tower_kind.h"
#include "rules/towers/tower_records.h"
#include "rules/towers/viza_type.h"
#include "rules/towers/viza_type_extensions.h"

namespace Viza::RarityRule {

namespace {

constexpr std::array MaxClassLevel{15, 13, 11, 9};
constexpr std::array VizaLevelCompensation{0, 2, 4, 6};

constexpr GrowthTable<15> CostCoin(
    MaxClassLevel, {{{0, 5, 20, 50, 150, 400, 1000, 2000, 4000, 8000, 20000, 50000, 100000, 200000, 400000},
                     {0, 50, 150, 400, 1000, 2000, 4000, 8000, 20000, 50000, 100000, 200000, 400000},
                     {0, 400, 1000, 2000, 4000, 8000, 20000, 50000, 100000, 200000, 400000},
                     {0, 4000, 10000, 16000, 50000, 100000, 200000, 400000, 800000}}});
constexpr GrowthTable<15> CostViza(
    MaxClassLevel, {{{1, 2, 4, 10, 20, 50, 100, 200, 400, 800, 2000, 4000, 8000, 20000, 50000},
                     {1, 2, 4, 10, 20, 50, 100, 200, 400, 800, 2000, 4000, 10000},
                     {1, 2, 4, 10, 20, 50, 100, 200, 400, 800, 2000},
                     {1, 2, 4, 10, 20, 50, 100, 150, 200}}});
constexpr GrowthTable<15> CriticalDamage(MaxClassLevel, {{{0, 1, 2, 2, 3, 3, 3, 4, 4, 4, 4, 5, 5, 5, 5},
                                                          {0, 2, 2, 3, 3, 3, 4, 4, 4, 4, 5, 5, 5},
                                                          {0, 3, 3, 3, 4, 4, 4, 4, 5, 5, 5},
                                                          {0, 4, 4, 4, 4, 5, 5, 5, 5}}});

bool Contains(std::span<const VizaType> types, VizaType type) { return std::ranges::count(types, type) > 0; }

}  // namespace

Rarity GetRarity(VizaType vizaType) { return TowerKind::Of(vizaType).rarity; }

bool IsMaxClassLevel(Rarity rarity, int classLevel) {
  return classLevel >= MaxClassLevel[static_cast<std::size_t>(rarity)];
}

int GetNextCostCoin(Rarity rarity, int classLevel) { return CostCoin.Next(rarity, classLevel); }
int GetNextCostViza(Rarity rarity, int classLevel) { return CostViza.Next(rarity, classLevel); }
int GetNextCriticalDamage(Rarity rarity, int classLevel) { return CriticalDamage.Next(rarity, classLevel); }

int GetQuickCostCoin(Rarity rarity, int classLevel, int addLevel) {
  return CostCoin.SumNextUpgrades(rarity, classLevel, addLevel);
}
int GetQuickCriticalDamage(Rarity rarity, int classLevel, int addLevel) {
  return CriticalDamage.SumNextUpgrades(rarity, classLevel, addLevel);
}

int GetSpentCostCoin(Rarity rarity, int classLevel) { return CostCoin.SumUpToLevel(rarity, classLevel); }
int GetSpentCostViza(Rarity rarity, int classLevel) { return CostViza.SumUpToLevel(rarity, classLevel); }
int GetCriticalDamage(Rarity rarity, int classLevel) {
  return CriticalDamage.SumUpToLevel(rarity, classLevel);
}

int CalcCriticalDamage(const std::vector<InventoryViza>& towers) {
  int damage = BaseCriticalDamage;
  for (const InventoryViza& tower : towers)
    damage += GetCriticalDamage(GetRarity(tower.VizaType), tower.ClassLevel);
  return damage;
}

bool IsUpgradable(Rarity rarity, int classLevel, int count) {
  if (classLevel < 1 || IsMaxClassLevel(rarity, classLevel)) return false;
  return count - GetSpentCostViza(rarity, classLevel) >= GetNextCostViza(rarity, classLevel);
}

int GetUpgradableLevel(Rarity rarity, int classLevel, int count, int playerCoins) {
  int level = classLevel;
  while (IsUpgradable(rarity, level, count)) {
    playerCoins -= GetNextCostCoin(rarity, level);
    if (playerCoins < 0) break;
    ++level;
  }
  return level - classLevel;
}

int GetVizaLevel(Rarity rarity, int classLevel) {
  if (classLevel < 1) return 0;
  const int ahead = VizaLevelCompensation[static_cast<std::size_t>(rarity)];
  return std::min(classLevel, MaxClassLevel[0] - ahead) + ahead;
}

int GetTierUnlock(std::span<const ConstantsTierUnlock> cardTierUnlocks, VizaType cardType) {
  for (const ConstantsTierUnlock& unlock : cardTierUnlocks)
    if (Contains(unlock.cards, cardType)) return unlock.tier;
  return 0;
}

std::vector<VizaType> GetCardsUnlock(std::span<const ConstantsTierUnlock> cardTierUnlocks, int tier) {
  const auto unlock = std::ranges::find(cardTierUnlocks, tier, &ConstantsTierUnlock::tier);
  return unlock == cardTierUnlocks.end() ? std::vector<VizaType>() : unlock->cards;
}

bool IsCardUnlocked(std::span<const ConstantsTierUnlock> cardTierUnlocks, VizaType cardType, int tier) {
  return std::ranges::none_of(cardTierUnlocks, [&](const ConstantsTierUnlock& unlock) {
    return unlock.tier > tier && Contains(unlock.cards, cardType);
  });
}

bool IsNewCard(std::span<const VizaType> newCardTypes, VizaType cardType) {
  return Contains(newCardTypes, cardType);
}

std::vector<VizaType> GetAllRarityCards(const ConstantsGeneral& general, Rarity rarity,
                                        std::span<const VizaType> excludes) {
  std::vector<VizaType> cards;
  for (const auto& [type, _] : kValues<VizaType>)
    if (GetRarity(type) == rarity && !VizaTypeExtensions::InvalidTypes(type) &&
        !IsNewCard(general.nts, type) && !Contains(general.exts, type) && !Contains(excludes, type))
      cards.push_back(type);
  return cards;
}

std::vector<VizaType> GetAllRarityCards(Rarity rarity, std::span<const VizaType> excludes) {
  return GetAllRarityCards(TitleData::instance().constants().general, rarity, excludes);
}

}  // namespace Viza::RarityRule
