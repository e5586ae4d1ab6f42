#include "battle/ui/screens/wave_start_screen.h"

#include "core/images/picture_names.h"
#include "engine/format.h"
#include "rules/waves/monster_spawner.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(WaveStartScreen);

int WaveStartScreen::GetFinalWave() const {
  return GetBattle()->Player.MonsterManager.MonsterSpawner->GetFinalWave();
}

void WaveStartScreen::Setup() {
  const Battle* battle = GetBattle();
  if (!battle) return;
  const int round = battle->GSM->gameStateInfo.waveRound;
  bossReel->SetActive(!battle->IsCoopLike());
  waveCount->Object().SetActive(!battle->IsCoopLike());
  if (battle->IsCoopLike()) wave->Object().SetLocalPosition({});  // alone in the middle
  if (!battle->IsCoopLike()) {
    wave->text = "WAVE";
    waveCount->text = ToText(round);
    SetupBosses(battle->GSM->FirstBoss());
  } else if (round == GetFinalWave()) {
    wave->text = "";
    animator->SetTrigger("FinalWaveShow");
  } else {
    wave->text = Format("WAVE {0}", round);
  }
}

void WaveStartScreen::SetupBosses(BossType coming) {
  const std::vector<SceneObject*>& reel = bossImageContent->Children();
  for (std::size_t i = 0; i + 1 < reel.size(); ++i)
    reel[i]->Get<Image>()->sprite = PictureNames::Named("boss", static_cast<BossType>(i + 1));
  bossImage->sprite = coming == BossType::None ? Sprite() : Sprite(PictureNames::Named("boss", coming));
  bossImage->SetEnabled(coming != BossType::None);
  title->text = Texts::bossDescs[coming].shortName;
}

void WaveStartScreen::Preview() {
  wave->text = "WAVE";
  waveCount->text = "12";
  SetupBosses(BossType::GrimReaper);
}

}  // namespace Viza
