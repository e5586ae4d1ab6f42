#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Between the two fields of a duel: the wave, the time that it still lasts, and the boss that ends it.
class GameInfo : public BattleWidget {
 public:
  void OnCreated() override { icon->SetEnabled(false); }  // until a boss is known
  void OnFrame() override;

 private:
  void UpdateTimeLeft();
  void UpdateBossIcon();

  Ref<Label> wave, timeLeft;
  Ref<Image> icon;
  Ref<Animator> animator;  // on while time runs
  int prevWave = -1;
  std::optional<int> prevSeconds;
  std::optional<BossType> prevBoss;
  COMPONENT(GameInfo, BattleWidget, wave, timeLeft, icon, animator)
};

}  // namespace Viza
