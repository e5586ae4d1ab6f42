#pragma once
#include "popups/quests/goal_row.h"

namespace Viza {

class ShopRewardIcon;

/// A chest for watching advertisements.
class QuestLargeAdBoxItem : public GoalRow {
 public:
  void Setup();
  void OnClickComplete();
  /// It looks as if an advertisement could be watched here.
  void OnFilmClicked();
  void Preview();

 private:
  Ref<ShopRewardIcon> rewardIcon;
  Ref<SceneObject> progressObj, dayLimitExceededText;
  COMPONENT(QuestLargeAdBoxItem, GoalRow, rewardIcon, progressObj, dayLimitExceededText, OnClickComplete,
            OnFilmClicked, Preview)
};

}  // namespace Viza
