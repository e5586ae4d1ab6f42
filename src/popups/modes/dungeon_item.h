#pragma once
#include <memory>

#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "popups/modes/dungeon_entries.h"

namespace Viza {

class DungeonBossWave;
class DungeonRewardButton;
class DungeonSteps;
class RedBadge;
struct DungeonWaveInfo;

/// A dungeon in the list: its progress, bosses and rewards, and the button to play it. A locked dungeon shows
/// why it is locked instead.
class DungeonItem : public Component {
 public:
  void SetItem(const DungeonEntry& entry);
  const DungeonEntry& Entry() const { return m_entry; }
  void PlayFxRewarded() { animator->SetTrigger("Rewarded"); }
  void OnEnabled() override { LoadBosses(); }
  void OnFrame() override;
  void Preview();

 private:
  static constexpr int DUNGEON_CHECK_TRIAL = 10;
  static constexpr float DUNGEON_CHECK_INTERVAL = 5;
  void OnMatchButtonClicked();
  void OnClickLockedArea();
  /// Updates the badge on `matchButton`. It marks the next dungeon to play if the player has a heart. It is
  /// hidden if the dungeon is completed.
  void UpdateMatchBtnRedBadge(bool completed);
  void UpdateTimeText();
  void LoadBosses();
  Routine SetBossWave();
  void ShowBossWaves(const DungeonWaveInfo& info);

  Ref<Animator> animator;
  Ref<Label> title, lockedText;
  Ref<DungeonSteps> steps;
  Ref<DungeonRewardButton> rewardButton;
  Ref<SceneObject> openObject, lockedObject, matchButton, claimButton, bossAreaObject;
  std::vector<Ref<DungeonBossWave>> bossWaves;
  Ref<RedBadge> rewardBadge, matchBadge;
  float openHeight = 0, lockedHeight = 0;
  DungeonEntry m_entry;
  TimeHelper::SecondTicker m_updateTimer;
  std::shared_ptr<const DungeonWaveInfo> m_waves;  // the waves whose bosses are displayed
  RoutineHandle m_bossLoading;
  COMPONENT(DungeonItem, Component, animator, title, lockedText, steps, rewardButton, openObject,
            lockedObject, matchButton, claimButton, bossAreaObject, bossWaves, rewardBadge, matchBadge,
            openHeight, lockedHeight, Preview, OnMatchButtonClicked, OnClickLockedArea)
};

}  // namespace Viza
