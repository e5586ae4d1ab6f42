#include "rules/rewards/reward_records.h"

#include "rules/towers/rarity_rule.h"

namespace Viza {

int AddedResult::GetRarityTowerCount(Rarity rarity) const {
  int cards = 0;
  for (const AddedTower& tower : towers)
    if (RarityRule::GetRarity(tower.towerType) == rarity) cards += tower.amount;
  return cards;
}

std::string AddedResult::ToDebugString() const {
  const auto flag = [](bool value) { return value ? "True" : "False"; };
  return "AddedResult: type:" + std::string(NameOf(type)) + ", coin:" + std::to_string(coin) +
         ", diamond:" + std::to_string(diamond) + ", chestId:" + chestId +
         ", towers:" + std::to_string(towers.size()) + ", kingTowers:" + std::to_string(kingTowers.size()) +
         ", mirrorTicket:" + std::to_string(mirrorTicket) + ", quorinTicket:" + std::to_string(coopTicket) +
         ", platinumTicket:" + std::to_string(platinumTicket) + ", ruby:" + std::to_string(ruby) +
         ", emoticons:" + std::to_string(emoticons.size()) +
         ", coopAdmission:" + std::to_string(coopAdmission) + ", dh:" + std::to_string(dh) +
         " guaranteed:" + flag(guaranteed) + " chanceUp:" + flag(chanceUp);
}

}  // namespace Viza
