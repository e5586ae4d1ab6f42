#pragma once
#include "core/popups/yes_no_popup.h"
#include "records/quests.h"
#include "rules/quests/quest_types.h"

namespace Viza {

/// Asks whether the player wants to watch an advertisement to replace a quest. Closes when the quest is done,
/// or no longer among the player's quests.
class QuestAdConfirmPopup : public YesNoPopup {
 public:
  void AskToReplaceQuest(NewQuestFrequencyType frequency, const IQuestData& quest);
  void OnFrame() override;
  void Preview();

 private:
  NewQuestFrequencyType m_frequency{};
  int m_questId = 0;
  COMPONENT(QuestAdConfirmPopup, YesNoPopup, Preview)
};

}  // namespace Viza
