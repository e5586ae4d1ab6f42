#include "popups/quests/quest_basic_item.h"

#include "core/content/example_content.h"
#include "core/popups/spinner_popup.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "player/backend/quest_component.h"
#include "player/player_data.h"
#include "popups/quests/quest_ad_confirm_popup.h"
#include "popups/quests/quest_request_errors.h"
#include "popups/rewards/reward_queue.h"
#include "popups/rewards/shop_reward_icon.h"
#include "records/quests/new_quest_helper.h"
#include "records/quests/quest_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/shop.h"
#include "rules/title_data.h"
#include "texts/quests.h"
#include "texts/text_formats.h"

namespace Viza {

REGISTER_COMPONENT(QuestBasicItem);

void QuestBasicItem::Setup(NewQuestFrequencyType frequencyType, const IQuestData& quest) {
  const PlayerData& player = PlayerData::instance();
  m_frequencyType = frequencyType;
  m_quest = quest;
  const bool isLocked = player.MaxBattleTrophy() < quest.reqTrophy;
  const bool isClaimable = NewQuestHelper::IsClaimable(quest, player.gameProgress, player.MaxBattleTrophy());
  std::string name = NewQuestHelper::GetQuestText(quest, quest.isDone || isClaimable, player.Level());
  if (quest.isDone || isClaimable) name += "  " + std::string(Texts::questYellowComplete());
  ShowGoal({.name = name,
            .progress = NewQuestHelper::GetQuestProgress(quest, player.gameProgress),
            .maximum = quest.maxValue,
            .isDone = quest.isDone,
            .isClaimable = isClaimable});
  const auto type = ValueOf<NewQuestType>(quest.type).value_or(NewQuestType::None);
  if (type != NewQuestType::None) questImage->sprite = "pool/" + QuestHelper::GetNewQuestTypeSprite(type);
  rewardIcon->BindIcon(quest.rewardId);
  rewardIcon->onTapped = [this] { OnRewardTapped(); };
  if (quest.isDone) rewardIcon->Object().SetActive(false);
  refreshButton->SetActive(!quest.isDone && !isClaimable && !isLocked && quest.refreshCount > 0);
  disabledItem->SetActive(isLocked);
  reqTropyText->text = Format(Texts::dailyQuestReqTrophy(), Texts::GetCommonInt(quest.reqTrophy));
}

void QuestBasicItem::Preview() {
  LoadExampleContent();
  IQuestData quest;
  quest.type = "MonsterKill";
  quest.maxValue = 500;
  quest.refreshCount = 2;
  quest.rewardId = 1102;
  Setup(NewQuestFrequencyType::Daily, quest);
}

// ---- Claiming and replacing the quest

static void MarkQuestDone(NewQuestFrequencyType type, int questId) {
  PlayerData& player = PlayerData::instance();
  if (type == NewQuestFrequencyType::Daily && player.quest_daily)
    QuestDailyExtension::CompleteQuest(*player.quest_daily, questId);
  if (type == NewQuestFrequencyType::Weekly && player.quest_weekly)
    QuestWeeklyExtension::CompleteQuest(*player.quest_weekly, questId);
}

/// Claims the reward. If the quest isn't completed yet, tells the player so, and shows what the reward is.
void QuestBasicItem::OnRewardTapped() {
  if (!IsClaimable()) rewardIcon->ShowInfo();
  OnClickComplete();
}

void QuestBasicItem::OnClickComplete() {
  if (!IsClaimable()) return ShowWhyNotClaimable();
  const auto hideSpinner = ShowSpinner();
  QuestComponent::RequestQuestDone_New(
      m_frequencyType, m_quest.id,
      [=, type = m_frequencyType, id = m_quest.id,
       from = rewardIcon->Object().WorldPosition()](const AddedResult& added) {
        hideSpinner();
        MarkQuestDone(type, id);
        QueueRewards({added}, from, [] { PlaySound("Purchased"); });
      },
      [=](const std::string& error) {
        hideSpinner();
        LogErrorAndRestartIfOutdated("QuestBasicItem", error);
      });
}

void QuestBasicItem::OnClickRefreshQuest() {
  Spotlight::sceneCommand()->OpenPopup<QuestAdConfirmPopup>(
      [this](QuestAdConfirmPopup& popup) { popup.AskToReplaceQuest(m_frequencyType, m_quest); });
}

}  // namespace Viza
