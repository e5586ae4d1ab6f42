#include "battle/ui/screens/boss_emergence_screen.h"

#include "battle/ui/field/monster_picture.h"
#include "texts/texts.h"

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
  bossImage->SetEnabled(boss != BossType::None);
  if (boss != BossType::None) bossImage->sprite = BossImage(boss);
}

}  // namespace Viza
