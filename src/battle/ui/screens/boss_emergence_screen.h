#pragma once
#include "battle/ui/screens/ingame_screen.h"
#include "engine/draw/label.h"

namespace Viza {

/// Warns of the boss that comes now, and tells what it does.
class BossEmergenceScreen : public IngameScreen {
 public:
  void Setup() override;
  void Preview() { Show(BossType::Beholder); }  // has the most to tell

 private:
  void Show(BossType boss);
  Ref<Label> title, desc;
  Ref<Image> bossImage, bossBack;
  COMPONENT(BossEmergenceScreen, IngameScreen, title, desc, bossImage, bossBack, Preview)
};

}  // namespace Viza
