#include "rules/rewards/shop.h"

#include <algorithm>
#include <cstdlib>

#include "rules/rewards/reward_type_helper.h"

namespace Viza {

const RewardItem* Shop::Find(int id) const {
  if (const auto found = all.find(id); found != all.end()) return found->second;
  if (id <= 0 || all.empty()) return nullptr;
  const auto distance = [id](const auto& each) { return std::pair(std::abs(each.first - id), each.first); };
  return std::ranges::min_element(all, {}, distance)->second;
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
