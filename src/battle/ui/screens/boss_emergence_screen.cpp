#include "battle/ui/screens/boss_emergence_screen.h"

#include "texts/enum_texts.h"

namespace Viza {

REGISTER_COMPONENT(BossEmergenceScreen);

void BossEmergenceScreen::Setup() {
  const Battle* battle = GetBattle();
  if (battle && !battle->IsCoopLike()) Show(battle->GSM->FirstBoss());
}

void BossEmergenceScreen::Show(BossType boss) {
  const Texts::BossDesc texts = Texts::bossDescs[boss];
  title->text = texts.shortName;
  desc->text = texts.desc;
  BossSprite(boss).Show(*bossImage, *bossBack);
}

}  // namespace Viza
