#pragma once
#include "battle/ui/screens/ingame_screen.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

/// Announces a wave: its number and its boss. In a duel a reel of all bosses stops at him; partners see all
/// who come.
class WaveStartScreen : public IngameScreen {
 public:
  void Setup() override;
  void Preview();

 private:
  int GetFinalWave() const;
  void SetupBosses(BossType coming);
  void SetupTogether(int round, const std::vector<BossType>& coming);

  Ref<Label> wave, waveCount, title;
  Ref<Image> bossImage, bossBack;
  std::vector<Ref<Image>> uiBosses;  // of partners
  Ref<SceneObject> bossReel;
  Ref<SceneObject> bossImageContent, bossTitleContent;  // the last child of each is the coming boss
  Ref<Animator> animator;
  COMPONENT(WaveStartScreen, IngameScreen, wave, waveCount, title, bossImage, bossBack, uiBosses, bossReel,
            bossImageContent, bossTitleContent, animator, Preview)
};

}  // namespace Viza
