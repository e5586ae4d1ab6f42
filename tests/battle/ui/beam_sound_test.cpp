#include "battle/ui/field/battle_views.h"
#include "core/sound/play_sound.h"
#include "core/sound/sound_manager.h"
#include "fixtures/battle_test.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

class BeamSoundTest : public BattleTest {};

TEST_F(BeamSoundTest, SoundStopsWhenTheBeamEndsEarly) {
  AddTemplate("OneHum", R"(
    <Object component="SoundManager">
      <Add component="ObjectPool" source-template="sound/SoundFx"/>
      <SoundElement ref="soundElements" name="TowerLaser" max-simultaneous-count="1"/>
    </Object>)");
  SoundManager::SetOrigin({"OneHum"});
  SoundManager::CreateInstance();
  Instantiate("battle/Field").Get<BattleViews>()->SetBattle(*battle);
  SpawnMonster(1'000'000, 1);
  PlaceTower({0, 2}, VizaType::Laser, 5);
  while (!TowerAt({0, 2})->Look().beam) RunFrames();
  RunFrames(2);
  EXPECT_FALSE(PlaySound("TowerLaser")) << "the beam should still be using the only sound";
  own.VizaField.RemoveNormalTower({0, 2}, VizaCreationType::Default);
  RunFrames(3);
  EXPECT_TRUE(PlaySound("TowerLaser")) << "the sound should stop with the beam";
}

}  // namespace
}  // namespace Viza
