#include "battle/scene/battle_music.h"

#include <gtest/gtest.h>

#include "core/sound/background_music.h"
#include "fixtures/trial_battle.h"

namespace Viza {
namespace {

TEST(BattleMusic, DependsOnModeWaveAndBoss) {
  using enum GameMode;
  const struct {
    GameMode mode;
    int round;
    BossType boss;
    bool bossOnly;
    std::string_view music, before = "";
  } kCases[] = {
      {Battle, 1, BossType::Snake, false, "Snake"},
      {Battle, 1, BossType::Snake, true, "BossOnly"},
      {Battle, 1, BossType::None, false, ""},
      {Coop, 1, BossType::None, false, "ETC"},
      {Coop, 2, BossType::None, false, "Snake", "Snake"},
      // After rejoining a battle, the lobby's music still plays. The battle's music must replace it.
      {Coop, 2, BossType::None, false, "ETC", "Main"},
      {Dungeon, 1, BossType::None, false, "ETC"},
      {Dungeon, 1, BossType::Healer, false, "Healer"},
      {Dungeon, 0, BossType::None, false, "DungeonFinal"},  // without a wave file, the final wave is 0
  };
  for (const auto& [mode, round, boss, bossOnly, music, before] : kCases) {
    World world({.dataFolder = {}, .virtualUtc = 1'700'000'000});
    const World::Scope scope(world);
    BackgroundMusic::SetOrigin({"sound/BackgroundMusic"});
    Viza::Battle& battle =
        *StartBattle(std::make_unique<FixedPhaseStateMachine>(GameState::Boss), 0, mode).battle;
    SubscribeMusicTo(battle);
    battle.GSM->gameStateInfo.waveRound = round;
    battle.GSM->gameStateInfo.currentBoss = {boss};
    BackgroundMusic::instance()->PlayMusic(before);
    battle.GSM->MusicStartRequested.Raise(bossOnly);
    for (int frame = 0; frame < 20; ++frame) world.RunFrame(0.02f);  // until the previous piece has faded
    EXPECT_EQ(BackgroundMusic::instance()->CurrentMusic(), music) << NameOf(mode) << ' ' << round;
  }
}

}  // namespace
}  // namespace Viza
