#include "battle/scene/battle_music.h"

#include "battle/core/battle.h"
#include "core/sound/background_music.h"
#include "rules/waves/monster_spawner.h"

namespace Viza {

/// Returns the piece to play, or an empty string to keep the current music. A game with a partner doesn't
/// keep the lobby's music.
static std::string_view ChooseMusic(const Battle& battle, bool bossOnly, const BackgroundMusic& music) {
  const BossType boss = battle.GSM->FirstBoss();
  const std::string_view bossMusic = music.HasMusic(NameOf(boss)) ? NameOf(boss) : "ETC";
  const MonsterSpawner& waves = *battle.Player.MonsterManager.monsterSpawner;
  if (battle.gameMode == GameMode::Dungeon && battle.GSM->gameStateInfo.waveRound == waves.GetFinalWave())
    return "DungeonFinal";
  if (boss != BossType::None) return bossOnly ? "BossOnly" : bossMusic;
  const bool isLobbyMusic = music.CurrentMusic().empty() || music.CurrentMusic() == "Main";
  return battle.IsCoopLike() && isLobbyMusic ? "ETC" : "";
}

void SubscribeMusicTo(Battle& battle) {
  battle.GSM->MusicStartRequested.Add(&battle, [&battle](bool bossOnly) {
    BackgroundMusic* music = BackgroundMusic::instance();
    const std::string_view piece = music ? ChooseMusic(battle, bossOnly, *music) : "";
    if (!piece.empty()) music->PlayMusic(piece);
  });
  battle.GSM->MusicStopRequested.Add(&battle, [](float fadeTime) {
    if (BackgroundMusic* music = BackgroundMusic::instance()) music->StopMusic(fadeTime);
  });
}

}  // namespace Viza
