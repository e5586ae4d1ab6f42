#include "popups/quests/quest_ad_confirm_popup.h"

#include <algorithm>

#include "core/platform/watch_advertisement.h"
#include "core/popups/spinner_popup.h"
#include "engine/format.h"
#include "player/backend/quest_component.h"
#include "player/player_data.h"
#include "popups/quests/quest_request_errors.h"
#include "rules/constants/placements.h"
#include "texts/quests.h"

namespace Viza {

REGISTER_COMPONENT(QuestAdConfirmPopup);

static void RequestNewQuest(NewQuestFrequencyType frequency, const IQuestData& quest) {
  const auto hideSpinner = ShowSpinner();
  QuestComponent::RequestRefreshQuest(
      frequency, quest.index, quest.id, [=](bool) { hideSpinner(); },
      [=](const std::string& error) {
        hideSpinner();
        LogErrorAndRestartIfOutdated("QuestBasicItem", error);
      });
}

void QuestAdConfirmPopup::AskToReplaceQuest(NewQuestFrequencyType frequency, const IQuestData& quest) {
  m_frequency = frequency;
  m_questId = quest.id;
  SetPopup(Texts::questRefreshAdPopup_Title(), Format(Texts::questRefreshAdPopup_Desc(), quest.refreshCount));
  onYes.Add(this, [frequency, quest] {
    WatchAdvertisement(Constants::QuestRefreshKey, AdvertisementEventNames::Of("ad_quest_refresh"),
                       [=] { RequestNewQuest(frequency, quest); });
  });
}

void QuestAdConfirmPopup::OnFrame() {
  const PlayerData& player = PlayerData::instance();
  const auto& quests =
      m_frequency == NewQuestFrequencyType::Weekly ? player.quest_weekly : player.quest_daily;
  const auto isReplaceable = [this](const IQuestData& quest) {
    return quest.id == m_questId && !quest.isDone;
  };
  if (IsOpen() && !(quests && std::ranges::any_of(quests->quests, isReplaceable))) Close();
}

void QuestAdConfirmPopup::Preview() {
  const IQuestData quest{.refreshCount = 2};
  PlayerData::instance().quest_daily = {.quests = {quest}};
  AskToReplaceQuest(NewQuestFrequencyType::Daily, quest);
}

}  // namespace Viza
