/*
 * Pairs each gift item with the main quest at the same index and shows its progress, or that it
 * was claimed. The section then adds up the claimed gifts for its slider and text.
 */
#include "lobby/shop/ui_starter_gift.h"

#include "core/content/example_content.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "popups/rewards/shop_reward_icon.h"
#include "rules/title_data.h"
#include "texts/common.h"

namespace Viza {

REGISTER_COMPONENT(UIStarterGiftItem);
REGISTER_COMPONENT(UIStarterGift);

bool UIStarterGiftItem::Init(std::size_t index) {
  const auto& quests = TitleData::instance().questBundle().mainQuests;
  Object().SetActive(index < quests.size());
  // The index is checked before the quest is read. An item without a quest is hidden and counts as
  // unclaimed.
  _isClaimed = index < quests.size() && PlayerData::instance().questSaga.IsMainQuestDone(quests[index].id);
  if (index >= quests.size()) return false;
  const MainQuest& quest = quests[index];
  _titleText->text = QuestHelper::GetQuestText(quest);
  _rewardIcon->BindIcon(quest.rewardId);
  _statusBG->sprite = _isClaimed ? "button/green" : "button/dark";
  _statusText->text = _isClaimed
                          ? std::string(Texts::collected())
                          : Format("{0}/{1}", QuestHelper::GetMainQuestProgress(quest), quest.targetValue);
  return true;
}

void UIStarterGift::Init() {
  int claimed = 0;
  // Init has to run before IsClaimed, because it sets the value; the && keeps that order. Each
  // true adds 1, so two claimed gifts show 2/5.
  for (std::size_t i = 0; i < _items.size(); ++i) claimed += _items[i]->Init(i) && _items[i]->IsClaimed();
  _slider->maximum = STARTER_GIFT_PROGRESS_MAX;
  _slider->SetSilently(static_cast<float>(claimed));
  _progressText->text = Format("{0}/{1}", claimed, STARTER_GIFT_PROGRESS_MAX);
}

void UIStarterGift::Preview() {
  LoadExampleContent();
  // Needs at least two main quests in the example content.
  for (std::size_t i = 0; i < 2; ++i)
    PlayerData::instance().questSaga.completedMainQuest.push_back(
        TitleData::instance().questBundle().mainQuests[i].id);
  Init();
}

}  // namespace Viza
