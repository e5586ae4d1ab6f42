#pragma once
#include "battle/ui/screens/ingame_screen.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Announces a wave and its bosses. In a duel, a reel of bosses stops at the boss of this wave. In co-op
/// games and dungeons, all bosses of the wave are shown instead.
class WaveStartScreen : public IngameScreen {
 public:
  void Setup() override;
  void Preview();

 private:
  int GetFinalWave() const;
  void SetupBossReel(BossType coming);
  void SetupCoopWave(int round, const std::vector<BossType>& coming);

  Ref<Label> wave, waveCount, title;
  Ref<Image> bossImage, bossBack;
  std::vector<Ref<Image>> uiBosses;  // the bosses of a co-op or dungeon wave
  Ref<SceneObject> bossReel;
  Ref<SceneObject> bossImageContent, bossTitleContent;  // the last child of each is the boss of this wave
  Ref<Animator> animator;
  COMPONENT(WaveStartScreen, IngameScreen, wave, waveCount, title, bossImage, bossBack, uiBosses, bossReel,
            bossImageContent, bossTitleContent, animator, Preview)
};

}  // namespace Viza
