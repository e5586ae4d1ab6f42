#pragma once
#include <functional>

#include "popups/quests/goal_row.h"
#include "rules/quests/achievement.h"

namespace Viza {

class ShopRewardIcon;

/// An achievement: the next of its goals, and what it brings.
class AchievementListItem : public GoalRow {
 public:
  std::function<void()> OnReward;  // a goal's reward was taken

  void Setup(const AchievementItem& achievement);
  void OnClickReward();
  void Preview();

 private:
  void StartRefresh();
  Routine AnimateReset();

  Ref<ShopRewardIcon> rewardIcon;
  Ref<SceneObject> details;  // the goal and its bar: they use the button's room while it is away
  AchievementItem m_currentItem;
  RoutineHandle m_animation;
  COMPONENT(AchievementListItem, GoalRow, rewardIcon, details, OnClickReward, Preview)
};

}  // namespace Viza
