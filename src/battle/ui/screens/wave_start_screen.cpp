#include "battle/ui/screens/wave_start_screen.h"

#include "battle/ui/field/monster_picture.h"
#include "engine/format.h"
#include "rules/waves/monster_spawner.h"
#include "texts/enum_texts.h"

namespace Viza {

REGISTER_COMPONENT(WaveStartScreen);

int WaveStartScreen::GetFinalWave() const {
  return GetBattle()->Player.MonsterManager.monsterSpawner->GetFinalWave();
}

void WaveStartScreen::Setup() {
  const Battle* battle = GetBattle();
  if (!battle) return;
  const int round = battle->GSM->gameStateInfo.waveRound;
  const bool isCoop = battle->IsCoopLike();
  bossReel->SetActive(!isCoop);
  waveCount->Object().SetActive(!isCoop);
  if (isCoop) return SetupCoopWave(round, battle->GSM->gameStateInfo.currentBoss);
  wave->text = "WAVE";
  waveCount->text = ToText(round);
  SetupBossReel(battle->GSM->FirstBoss());
}

void WaveStartScreen::SetupCoopWave(int round, const std::vector<BossType>& coming) {
  const bool isFinalWave = round == GetFinalWave();
  wave->text = isFinalWave ? "" : Format("WAVE {0}", round);
  if (isFinalWave) animator->SetTrigger("FinalWaveShow");
  const auto boss = [&](std::size_t i) { return i < coming.size() ? coming[i] : BossType::None; };
  for (std::size_t i = 0; i < uiBosses.size(); ++i) {
    uiBosses[i]->Object().SetActive(boss(i) != BossType::None);
    uiBosses[i]->sprite = BossImage(boss(i));
  }
  constexpr float kCentredY = -52;
  wave->Object().SetLocalPosition({0, boss(0) == BossType::None ? kCentredY : 0});
}

void WaveStartScreen::SetupBossReel(BossType coming) {
  const std::vector<SceneObject*>& images = bossImageContent->Children();
  const std::vector<SceneObject*>& titles = bossTitleContent->Children();
  for (std::size_t i = 0; i + 1 < images.size(); ++i) {
    const auto boss = static_cast<BossType>(i + 1);
    images[i]->Get<Image>()->sprite = BossImage(boss);
    titles[i]->Get<Label>()->text = Texts::bossDescs[boss].shortName;
  }
  BossSprite(coming).Show(*bossImage, *bossBack);
  title->text = Texts::bossDescs[coming].shortName;
}

void WaveStartScreen::Preview() {
  wave->text = "WAVE";
  waveCount->text = "12";
  SetupBossReel(BossType::GrimReaper);
}

}  // namespace Viza
