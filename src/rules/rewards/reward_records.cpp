#include "rules/rewards/reward_records.h"

#include "engine/format.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/rarity_rule.h"

namespace Viza {

int AddedResult::GetRarityTowerCount(Rarity rarity) const {
  int cards = 0;
  for (const AddedTower& tower : towers)
    if (RarityRule::GetRarity(tower.towerType) == rarity) cards += tower.amount;
  return cards;
}

std::string AddedResult::ToDebugString() const {
  return Format(
      "AddedResult: type:{0}, coin:{1}, diamond:{2}, chestId:{3}, towers:{4}, kingTowers:{5}, "
      "mirrorTicket:{6}, quorinTicket:{7}, platinumTicket:{8}, ruby:{9}, emoticons:{10}, coopAdmission:{11}, "
      "dh:{12} guaranteed:{13} chanceUp:{14}",
      type, coin, diamond, chestId, towers.size(), kingTowers.size(), mirrorTicket, coopTicket,
      platinumTicket, ruby, emoticons.size(), coopAdmission, dh, guaranteed, chanceUp);
}

}  // namespace Viza
