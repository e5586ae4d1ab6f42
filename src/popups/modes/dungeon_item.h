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

/// A dungeon in the list: how far the player is in it, which bosses wait there, what comes next, and the way
/// in. One that is locked says why.
class DungeonItem : public Component {
 public:
  void SetItem(const DungeonEntry& entry);
  const DungeonEntry& Entry() const { return m_entry; }
  /// Its reward was taken: a chest flies up, and leaves the next one behind.
  void PlayFxRewarded() { animator->SetTrigger("Rewarded"); }
  void OnEnabled() override { LoadBosses(); }
  void OnFrame() override;
  void Preview();

 private:
  static constexpr int DUNGEON_CHECK_TRIAL = 10;
  static constexpr float DUNGEON_CHECK_INTERVAL = 5;
  void OnMatchButtonClicked();
  void OnClickLockedArea();
  /// It tells that there is a heart for the dungeon; a completed one asks for none.
  void UpdateMatchBtnRedBadge(bool completed);
  void ShowTime();
  void LoadBosses();
  Routine SetBossWave();
  void ShowWaves(const DungeonWaveInfo& info);

  Ref<Animator> animator;
  Ref<Label> title, lockedText;
  Ref<DungeonSteps> steps;
  Ref<DungeonRewardButton> rewardButton;
  Ref<SceneObject> openObject, lockedObject, matchButton, claimButton, bossAreaObject;
  std::vector<Ref<DungeonBossWave>> bossWaves;
  Ref<RedBadge> rewardBadge, matchBadge;
  float openHeight = 0, lockedHeight = 0;
  DungeonEntry m_entry;
  TimeHelper::EachSecond m_second;
  std::shared_ptr<const DungeonWaveInfo> m_waves;  // those that are shown
  RoutineHandle m_bosses;
  COMPONENT(DungeonItem, Component, animator, title, lockedText, steps, rewardButton, openObject,
            lockedObject, matchButton, claimButton, bossAreaObject, bossWaves, rewardBadge, matchBadge,
            openHeight, lockedHeight, Preview, OnMatchButtonClicked, OnClickLockedArea)
};

}  // namespace Viza
