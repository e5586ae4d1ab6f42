#include "rules/rewards/shop.h"

#include "rules/rewards/reward_type_extensions.h"

namespace Viza {

std::string_view RewardItem::RewardName() const { return RewardTypeExtensions::ToName(type); }
std::string_view RewardItem::RewardDescription() const { return RewardTypeExtensions::ToDesc(type); }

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
