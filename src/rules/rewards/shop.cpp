#include "rules/rewards/shop.h"

#include "rules/rewards/reward_type_helper.h"

namespace Viza {

const RewardItem* Shop::Find(int id) const {
  const auto found = all.find(id);
  return found == all.end() ? nullptr : found->second;
}

void Shop::UpdateAll() {
  all.clear();
  const auto add = [this](const auto& rewards) {
    for (const RewardItem& reward : rewards) all.try_emplace(reward.id, &reward);
  };
  add(currencyRewards);
  add(vizaRewards);
  add(kingTowerRewards);
  add(chestRewards);
  add(emoticonRewards);
}

}  // namespace Viza
