#pragma once
#include "battle/ui/screens/ingame_screen.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Announces a wave: its number and, in a duel, a reel of all bosses that stops at the coming one.
class WaveStartScreen : public IngameScreen {
 public:
  void Setup() override;
  void Preview();

 private:
  int GetFinalWave() const;
  void SetupBosses(BossType coming);

  Ref<Label> wave, waveCount, title;
  Ref<Image> bossImage;
  Ref<SceneObject> bossReel, bossImageContent;  // the last child is the coming boss
  Ref<Animator> animator;
  COMPONENT(WaveStartScreen, IngameScreen, wave, waveCount, title, bossImage, bossReel, bossImageContent,
            animator, Preview)
};

}  // namespace Viza
