#include "popups/modes/dungeon_item.h"

#include "core/popups/spinner_popup.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/backend/dungeon_component.h"
#include "player/changes/player_data_manager.h"
#include "popups/rewards/added_results.h"
#include "texts/texts.h"
#include "widgets/rewards/reward_looks.h"
#include "widgets/rewards/ui_reward_frame.h"

namespace Viza {

REGISTER_COMPONENT(DungeonItem);

void DungeonItem::SetItem(const DungeonEntry& entry) {
  m_entry = entry;
  const bool isLocked = !entry.locked.empty() && !entry.isClaimable;
  background->sprite = entry.isChapter ? "panel/dark" : "panel/row";
  title->text = entry.title;
  title->colour = entry.isChapter ? Colour{1, 1, 1, 1} : Colour{0.227f, 0.141f, 0.533f, 1};
  progress->maximum = static_cast<float>(entry.goal);
  progress->SetSilently(static_cast<float>(entry.done));
  progressText->text = Format("{0}/{1}", entry.done, entry.goal);
  progress->Object().SetActive(!isLocked);
  playButton->SetActive(!entry.isChapter && !entry.isClaimable && !isLocked);
  claimButton->SetActive(entry.isClaimable);
  completeObject->SetActive(entry.rewards.empty());
  reward->SetActive(!entry.rewards.empty());
  if (!entry.rewards.empty()) {
    const MailReward& next = entry.rewards.front();
    rewardFrame->Show(next);
    rewardImage->sprite = RewardLooks::Picture(next);
    rewardAmount->text = next.amount > 1 ? Texts::GetCommonInt(next.amount) : "";
  }
  lockedObject->SetActive(isLocked);
  lockedText->text = entry.locked;
}

void DungeonItem::OnPlayClicked() {
  PlayerDataManager::instance().lastDungeonItem = Object().WorldPosition();
  if (OnPlay) OnPlay(m_entry);
}

void DungeonItem::OnClaimClicked() {
  const Ref<Popup> spinner = &Spotlight::sceneCommand()->OpenPopup<SpinnerPopup>();
  const Ref<SceneObject> target = &Object();
  const Vec2 from = reward->WorldPosition();
  DungeonComponent::EarnDungeonReward(
      m_entry.rewardType, m_entry.id, m_entry.rewardLevel,
      [=](const std::vector<AddedResult>& added, const std::vector<AdditionalTowerInfo>& towers) {
        CloseSafely(spinner.Get());
        OnAddedResults(added, towers, target.Get(), from, from);
      },
      [spinner] { CloseSafely(spinner.Get()); });
}

}  // namespace Viza
