#include "popups/rewards/reward_list.h"

#include <algorithm>

#include "popups/rewards/reward_element.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_type_helper.h"
#include "widgets/goods/shop_element_emoticon.h"

namespace Viza {

template <class T>
static T& AddElement(std::string_view name, SceneObject& list) {
  return *Instantiate(name, &list).Get<T>();
}

static void AddReward(const MailReward& reward, SceneObject& list) {
  switch (reward.type) {
    case RewardType::Viza:
    case RewardType::Tower:
      return AddElement<RewardElementTower>("rewards/TowerElement", list)
          .SetItem(reward.towerType, reward.amount, reward.limitedId > 0);
    case RewardType::Chest:
      return AddElement<RewardElementChest>("rewards/ChestElement", list)
          .SetItem(reward.chestId, std::max(reward.amount, 1));
    case RewardType::Emoticon:
      return AddElement<ShopElementEmoticon>("goods/Emoticon", list).SetEmoticon(reward.emoticonType);
    default:
      AddElement<RewardElementUnit>("rewards/UnitElement", list).SetItem(reward.type, reward.amount);
  }
}

void ShowRewards(SceneObject& list, const std::vector<MailReward>& rewards) {
  for (SceneObject* child : std::vector(list.Children())) {
    child->SetActive(false);
    Destroy(child);
  }
  std::vector<MailReward> summed;
  for (const MailReward& reward : rewards) {
    const auto same = std::ranges::find(summed, reward.type, &MailReward::type);
    if (same != summed.end() && RewardTypeHelper::IsCurrencyType(reward.type)) {
      same->amount += reward.amount;
    } else if (reward.amount > 0 || !RewardTypeHelper::IsCurrencyType(reward.type)) {
      summed.push_back(reward);
    }
  }
  for (const MailReward& reward : summed) AddReward(reward, list);
}

}  // namespace Viza
