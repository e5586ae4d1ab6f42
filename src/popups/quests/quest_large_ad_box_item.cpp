#include "popups/quests/quest_large_ad_box_item.h"

#include "core/content/example_content.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/sound/play_sound.h"
#include "player/backend/quest_component.h"
#include "player/player_data.h"
#include "popups/quests/quest_request_errors.h"
#include "popups/rewards/reward_queue.h"
#include "popups/rewards/shop_reward_icon.h"
#include "records/quests/new_quest_helper.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/shop.h"
#include "rules/title_data.h"
#include "texts/quests.h"

namespace Viza {

REGISTER_COMPONENT(QuestLargeAdBoxItem);

void QuestLargeAdBoxItem::Setup() {
  const PlayerData& player = PlayerData::instance();
  Object().SetActive(player.quest_largeAdBox.has_value());
  if (!player.quest_largeAdBox) return;
  const PlayerData_QuestLargeAdBox& box = *player.quest_largeAdBox;
  const bool isDayLimitExceeded = QuestLargeAdBoxExtension::IsDayLimitExceeded(box);
  ShowGoal({.name = std::string(Texts::questLargeAdBoxName()),
            .progress = QuestLargeAdBoxExtension::GetQuestProgress(box, player.gameProgress),
            .maximum = box.maxValue,
            .isDone = isDayLimitExceeded,
            .isClaimable = !isDayLimitExceeded &&
                           QuestLargeAdBoxExtension::IsQuestGoalSatisfied(box, player.gameProgress)});
  progressObj->SetActive(!isDayLimitExceeded);
  dayLimitExceededText->SetActive(isDayLimitExceeded);
  rewardIcon->BindIcon(box.rewardId);
}

void QuestLargeAdBoxItem::Preview() {
  LoadExampleContent();
  PlayerData::instance().quest_largeAdBox = {.maxValue = 5, .rewardId = 4003, .dayLimitCount = 1};
  Setup();
}

void QuestLargeAdBoxItem::OnClickComplete() {
  if (!IsClaimable()) return ShowWhyNotClaimable();
  const auto hideSpinner = ShowSpinner();
  const Ref<QuestLargeAdBoxItem> self = this;
  QuestComponent::CompleteQuestLargeAdBox(
      [=, from = rewardIcon->Object().WorldPosition()](const AddedResult& added) {
        hideSpinner();
        QueueRewards({added}, from, [] { PlaySound("Purchased"); });
        if (self) self->Setup();
      },
      [=](const std::string& error) {
        hideSpinner();
        LogErrorAndRestartIfOutdated("QuestBasicItem", error);
        if (self) self->Setup();
      });
}

void QuestLargeAdBoxItem::OnFilmClicked() {
  ToastMessage::instance()->ShowMessageWithSound(Texts::questLargeAdBoxHowToFill());
}

}  // namespace Viza
