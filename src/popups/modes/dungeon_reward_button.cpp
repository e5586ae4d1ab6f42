#include "popups/modes/dungeon_reward_button.h"

#include "core/objects/engine_extensions.h"
#include "popups/modes/dungeon_rewards.h"

namespace Viza {

REGISTER_COMPONENT(DungeonRewardButton);

void DungeonRewardButton::SetButton(const DungeonEntry& entry, std::function<void()> click) {
  m_onClick = std::move(click);
  using enum EarnDungeonRewardType;
  const bool isFloor = entry.rewardType == Dungeon;
  const bool isPrize = entry.rewardType == Chapter || entry.rewardType == WeeklyFinal;
  openedObject->SetActive(entry.rewardState == DungeonRewardButtonType::Claimed);
  EngineExtensions::SetActiveSafetly(button, entry.IsClaimable() && m_onClick);
  EngineExtensions::SetActiveSafetly(firstClearText,
                                     isFloor && entry.rewardState != DungeonRewardButtonType::Claimed);
  rewards->Show(entry.rewards, isPrize ? "" : entry.id);
}

void DungeonRewardButton::OnClick() {
  if (m_onClick) m_onClick();
}

}  // namespace Viza
