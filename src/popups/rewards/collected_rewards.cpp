#include "popups/rewards/collected_rewards.h"

#include <algorithm>

#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_type.h"

namespace Viza {

CollectedRewards CollectRewards(const std::vector<AddedResult>& results,
                                const std::vector<AdditionalTowerInfo>& towerInfos) {
  CollectedRewards all;
  for (const AddedResult& result : results) {
    if (result.type == RewardType::Chest) {
      all.chests.push_back({ChestTypeHelper::GetChestType(result.chestId), result.towers, result.kingTowers,
                            result.coin, result.diamond});
      continue;
    }
    for (AddedTower tower : result.towers) {
      tower.limitedId = 0;
      for (const AdditionalTowerInfo& info : towerInfos)
        if (info.TowerType == tower.towerType) tower.limitedId = info.LimitedId;
      const auto same = std::ranges::find_if(all.towers, [&](const AddedTower& other) {
        return other.towerType == tower.towerType && other.limitedId == tower.limitedId;
      });
      if (same == all.towers.end()) {
        all.towers.push_back(tower);
      } else {
        same->amount += tower.amount;
      }
    }
    all.coins += result.coin;
    all.diamonds += result.diamond;
    all.coopTickets += result.coopTicket;
    all.platinumTickets += result.platinumTicket;
    all.mirrorTickets += result.mirrorTicket;
    all.coopAdmission += result.coopAdmission;
    all.dungeonHearts += result.dh;
    all.emoticons.insert(all.emoticons.end(), result.emoticons.begin(), result.emoticons.end());
  }
  return all;
}

}  // namespace Viza
