#pragma once
#include <functional>

#include "popups/quests/goal_row.h"
#include "rules/quests/achievement.h"

namespace Viza {

class ShopRewardIcon;

/// An achievement with its next goal and reward.
class AchievementListItem : public GoalRow {
 public:
  std::function<void()> OnReward;  // called after a reward was claimed

  void Setup(const AchievementItem& achievement);
  void OnClickReward();
  void Preview();

 private:
  void StartRefresh();
  Routine AnimateReset();

  Ref<ShopRewardIcon> rewardIcon;
  Ref<SceneObject> details;  // the goal and its bar, which are wider while there is no button
  AchievementItem m_achievement;
  RoutineHandle m_animation;
  COMPONENT(AchievementListItem, GoalRow, rewardIcon, details, OnClickReward, Preview)
};

}  // namespace Viza
