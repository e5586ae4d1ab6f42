#include "popups/quests/goal_row.h"

#include <algorithm>

#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "texts/common.h"
#include "widgets/common_tooltip.h"

namespace Viza {

REGISTER_COMPONENT(GoalRow);

void GoalRow::ShowGoal(const Goal& goal) {
  m_goal = goal;
  const std::int64_t progress =
      goal.isDone ? goal.maximum : std::min<std::int64_t>(goal.progress, goal.maximum);
  nameText->text = goal.name;
  progressText->text = Format("{0:N0} / {1:N0}", progress, goal.maximum);
  progressSlider->maximum = static_cast<float>(goal.maximum);
  progressSlider->SetSilently(static_cast<float>(progress));
  claimButton->SetActive(goal.isClaimable);
  completeCheckObj->SetActive(goal.isDone);
  backgroundImage->sprite = goal.isDone || goal.isClaimable ? completeBackground : normalBackground;
}

void GoalRow::ShowWhyNotClaimable() const {
  ToastMessage::instance()->ShowMessageWithSound(
      m_goal.isDone ? Texts::alreadyCompletedText() : Texts::yetCompletedText(),
      !CommonTooltip::instance()->IsAboveTarget());
}

}  // namespace Viza
