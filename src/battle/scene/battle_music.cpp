#include "battle/scene/battle_music.h"

#include "battle/core/battle.h"
#include "core/sound/background_music.h"
#include "rules/waves/monster_spawner.h"

namespace Viza {

/// Empty when the music that plays goes on. The lobby's doesn't, which plays softly until the first piece.
static std::string_view PieceFor(const Battle& battle, bool bossOnly, const BackgroundMusic& music) {
  const BossType boss = battle.GSM->FirstBoss();
  const int round = battle.GSM->gameStateInfo.waveRound;
  const std::string_view own = music.HasMusic(NameOf(boss)) ? NameOf(boss) : "ETC";
  switch (battle.gameMode) {
    case GameMode::Dungeon:
      if (round == battle.Player.MonsterManager.monsterSpawner->GetFinalWave()) return "DungeonFinal";
      if (boss != BossType::None) return own;
      return music.CurrentMusic().empty() || music.IsSoft() ? "ETC" : "";
    case GameMode::Coop:
      if (round == 1) return "ETC";
      break;
    default:
      break;
  }
  if (boss == BossType::None) return "";
  return bossOnly ? "BossOnly" : own;
}

void PlayMusicOf(Battle& battle) {
  battle.GSM->MusicStarts.Add(&battle, [&battle](bool bossOnly) {
    BackgroundMusic* music = BackgroundMusic::instance();
    const std::string_view piece = music ? PieceFor(battle, bossOnly, *music) : "";
    if (!piece.empty()) music->PlayMusic(piece);
  });
  battle.GSM->MusicStops.Add(&battle, [](float fadeTime) {
    if (BackgroundMusic* music = BackgroundMusic::instance()) music->StopMusic(fadeTime);
  });
}

}  // namespace Viza
