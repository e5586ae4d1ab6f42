#include "popups/modes/dungeon_rewards.h"

#include "core/objects/engine_extensions.h"
#include "player/player_progress.h"
#include "popups/rewards/reward_element.h"
#include "records/dungeons/dungeon_access.h"
#include "rules/rewards/reward_type.h"

namespace Viza {

REGISTER_COMPONENT(DungeonRewards);

/// Those that are left without a reward are hidden.
template <class Element, class Fill>
static void FillEach(const std::vector<Ref<Element>>& elements, const std::vector<const MailReward*>& rewards,
                     const Fill& fill) {
  for (std::size_t i = 0; i < elements.size(); ++i) {
    elements[i]->Object().SetActive(i < rewards.size());
    if (i < rewards.size()) fill(*elements[i], *rewards[i]);
  }
}

void DungeonRewards::Show(std::span<const MailReward> rewards, std::string_view dungeonId) {
  std::vector<const MailReward*> amounts, cards, boxes;
  for (const MailReward& reward : rewards) {
    if (RewardUnitTypeExtensions::IsRewardUnitType(reward.type)) amounts.push_back(&reward);
    if (reward.type == RewardType::Tower) cards.push_back(&reward);
    if (reward.type == RewardType::Chest) boxes.push_back(&reward);
  }
  FillEach(units, amounts, [](RewardElementUnit& unit, const MailReward& reward) {
    unit.SetItem(RewardUnitTypeExtensions::ToRewardUnitType(reward.type), reward.amount);
  });
  FillEach(towers, cards, [](RewardElementTower& tower, const MailReward& reward) {
    tower.SetItem(reward.towerType, reward.amount, reward.limitedId > 0);
  });
  FillEach(chests, boxes, [](RewardElementChest& chest, const MailReward& reward) {
    chest.SetItem(reward.chestId, reward.amount);
  });
  EngineExtensions::SetActiveSafetly(quorinTicket, !dungeonId.empty());
  if (quorinTicket && !dungeonId.empty())
    quorinTicket->SetFinalWave(DungeonHelper::GetFinalWaveForUI(dungeonId, CurrentDungeons()));
}

}  // namespace Viza
