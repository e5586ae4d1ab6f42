#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Shows the wave, its remaining time and the boss that ends it, between the two fields of a duel.
class GameInfo : public BattleWidget {
 public:
  void OnCreated() override { icon->SetEnabled(false); }  // hidden until a boss is known
  void OnFrame() override;

 private:
  void UpdateTimeLeft();
  void UpdateBossIcon();

  Ref<Label> wave, timeLeft;
  Ref<Image> icon;
  Ref<Animator> animator;  // bumps the panel when a wave's countdown starts
  int prevWave = -1;
  std::optional<int> prevSeconds;
  std::optional<BossType> prevBoss;
  COMPONENT(GameInfo, BattleWidget, wave, timeLeft, icon, animator)
};

}  // namespace Viza
