#pragma once
#include "battle/ui/screens/ingame_screen.h"
#include "engine/draw/label.h"

namespace Viza {

/// Announces the boss that appears now, and describes what it does.
class BossEmergenceScreen : public IngameScreen {
 public:
  void Setup() override;
  void Preview() { Show(BossType::Beholder); }  // a boss with a long description

 private:
  void Show(BossType boss);
  Ref<Label> title, desc;
  Ref<Image> bossImage, bossBack;
  COMPONENT(BossEmergenceScreen, IngameScreen, title, desc, bossImage, bossBack, Preview)
};

}  // namespace Viza
