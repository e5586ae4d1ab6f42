#pragma once
#include "popups/quests/goal_row.h"

namespace Viza {

class ShopRewardIcon;

/// The quest for watching advertisements.
class QuestLargeAdBoxItem : public GoalRow {
 public:
  void Setup();
  void OnClickComplete();
  /// Explains that advertisements elsewhere in the game fill the chest. The film icon itself doesn't start an
  /// advertisement.
  void OnFilmClicked();
  void Preview();

 private:
  Ref<ShopRewardIcon> rewardIcon;
  Ref<SceneObject> progressObj, dayLimitExceededText;
  COMPONENT(QuestLargeAdBoxItem, GoalRow, rewardIcon, progressObj, dayLimitExceededText, OnClickComplete,
            OnFilmClicked, Preview)
};

}  // namespace Viza
