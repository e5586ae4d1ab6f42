#pragma once
#include "engine/motion/animator.h"
#include "lobby/quests/quest_detail.h"
#include "rules/quests/quest_types.h"

namespace Viza {

class QuestPointer;

/// The main quest on the battle page. If the quest is finished, a tap claims its reward. Otherwise, a tap
/// shows where the player can continue the quest.
class MainQuestButton : public QuestDetail {
 public:
  /// Shows the current main quest and its progress.
  void Setup();
  void SetupMainQuest(const MainQuest* quest) override;
  void OnClickComplete();
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  bool IsQuestCompletable() const;
  void SetAnimationState();
  void GuideToQuestDetail();
  void ClaimReward();
  static void OnRewardClaimed(const MainQuest& quest);
  Routine SubscribeWhenReady();
  void OnGameProgressChanged(ProgressType type);
  void OnQuestFactorChanged(QuestType type);

  Ref<Animator> animator;
  Ref<QuestPointer> pointer;
  Ref<SceneObject> doneObject;
  std::optional<bool> m_wasCompletable;  // the last value of the animator's "CanReceive"
  RoutineHandle m_subscribeRoutine;
  COMPONENT(MainQuestButton, QuestDetail, animator, pointer, doneObject, OnClickComplete)
};

}  // namespace Viza
