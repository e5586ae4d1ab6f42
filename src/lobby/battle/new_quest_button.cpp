/*
 * Keeps a done/all counter of the daily quests current by redrawing it on creation, when the daily
 * quests change and when game progress changes.
 */
#include "lobby/battle/new_quest_button.h"

#include "engine/format.h"
#include "player/badges/quest_manager.h"
#include "player/player_data.h"
#include "records/quests/new_quest_helper.h"

namespace Viza {

REGISTER_COMPONENT(NewQuestButton);

void NewQuestButton::OnCreated() {
  Refresh();
  QuestManager::DailyQuestChanged->Add(this, &NewQuestButton::Refresh);
  PlayerData::instance().GameProgressChanged.Add(this, [this](ProgressType) { Refresh(); });
}

void NewQuestButton::Refresh() {
  const auto& quests = PlayerData::instance().quest_daily;
  const int done = QuestDailyExtension::GetDoneCount(quests),
            all = QuestDailyExtension::GetQuestCount(quests);
  // With 2 of 3 quests done the label shows "2/3"; at 3 of 3, or with no quests at all, it is
  // hidden.
  questProgressText->Object().SetActive(done < all);
  questProgressText->text = Format("{0}/{1}", done, all);
}

}  // namespace Viza
