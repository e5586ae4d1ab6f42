#pragma once
#include "engine/motion/animator.h"
#include "lobby/quests/quest_detail.h"
#include "rules/quests/quest_types.h"

namespace Viza {

class QuestPointer;

/// The main quest on the battle page. A tap takes the reward of a finished quest; otherwise it leads to where
/// the player can go on with it.
class MainQuestButton : public QuestDetail {
 public:
  /// Shows the current quest. It does so by itself whenever the player has made progress.
  void Setup();
  void SetupMainQuest(const MainQuest* quest) override;
  void OnClickComplete();
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  bool IsQuestCompletable() const;
  void SetAnimationState();
  void GuideToQuestDetail();
  void RequestReward();
  static void OnRewarded(const MainQuest& quest);
  Routine SubscribeWhenReady();
  void OnGameProgressChanged(ProgressType type);
  void OnQuestFactorChanged(QuestType type);

  Ref<Animator> animator;
  Ref<QuestPointer> pointer;
  Ref<SceneObject> doneObject;
  std::optional<bool> m_prevState;  // whether the animator last heard of a finished quest; none: of nothing
  RoutineHandle m_subscribing;
  COMPONENT(MainQuestButton, QuestDetail, animator, pointer, doneObject, OnClickComplete)
};

}  // namespace Viza
