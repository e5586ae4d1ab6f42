#pragma once
#include "popups/quests/goal_row.h"

namespace Viza {

class ShopRewardIcon;
struct AddedResult;

/// A chest for watching advertisements.
class QuestLargeAdBoxItem : public GoalRow {
 public:
  void Setup();
  void OnClickComplete();
  /// It looks as if an advertisement could be watched here.
  void OnFilmClicked();
  void Preview();

 private:
  void OnDone(int rewardId, const AddedResult& added);

  Ref<ShopRewardIcon> rewardIcon;
  Ref<SceneObject> progressObj, dayLimitExceededText;
  COMPONENT(QuestLargeAdBoxItem, GoalRow, rewardIcon, progressObj, dayLimitExceededText, OnClickComplete,
            OnFilmClicked, Preview)
};

}  // namespace Viza
