#pragma once
#include "core/popups/yes_no_popup.h"
#include "records/quests.h"
#include "rules/quests/quest_types.h"

namespace Viza {

/// Asks whether the player wants another quest for an advertisement. It goes with the quest: at midnight, or
/// when that was done on another machine.
class QuestAdConfirmPopup : public YesNoPopup {
 public:
  void AskToChange(NewQuestFrequencyType frequency, const IQuestData& quest);
  void OnFrame() override;
  void Preview();

 private:
  NewQuestFrequencyType m_frequency{};
  int m_questId = 0;
  COMPONENT(QuestAdConfirmPopup, YesNoPopup, Preview)
};

}  // namespace Viza
