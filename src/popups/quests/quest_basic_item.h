#pragma once
#include "popups/quests/goal_row.h"
#include "records/quests.h"
#include "rules/quests/quest_types.h"

namespace Viza {

class ShopRewardIcon;

/// A daily or weekly quest. With its refresh button, the player can watch an advertisement to get another
/// quest instead.
class QuestBasicItem : public GoalRow {
 public:
  void Setup(NewQuestFrequencyType frequencyType, const IQuestData& quest);
  void OnClickComplete();
  void OnClickRefreshQuest();
  void Preview();

 private:
  void OnRewardTapped();

  Ref<Image> questImage;
  Ref<ShopRewardIcon> rewardIcon;
  Ref<SceneObject> refreshButton, disabledItem;
  Ref<Label> reqTropyText;
  IQuestData m_quest;
  NewQuestFrequencyType m_frequencyType{};
  COMPONENT(QuestBasicItem, GoalRow, questImage, rewardIcon, refreshButton, disabledItem, reqTropyText,
            OnClickComplete, OnClickRefreshQuest, Preview)
};

}  // namespace Viza
