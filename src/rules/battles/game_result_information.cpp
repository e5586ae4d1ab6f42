#include "rules/battles/game_result_information.h"

#include "rules/dungeons/dungeon_rule.h"

namespace Viza {

/// Returns how the battle ended for this player. Unless it is void, a co-op game counts as won.
BattleOutcome GameResultInformation::Outcome() const {
  using enum BattleOutcome;
  if (isVoid) return Void;
  if (isDraw) return Draw;
  if (gameMode == GameMode::Coop) return Won;
  if (gameMode == GameMode::Dungeon)
    return DungeonRule::isCompleted(winnerHP, loserHP, isSurrender) ? Won : Lost;
  return isWin ? Won : Lost;
}

/// Returns the wave that this player reached. For a cleared dungeon, that is the last wave, even if the
/// player was away near its end.
int GameResultInformation::ReachedWave() const {
  return gameMode == GameMode::Dungeon && Outcome() == BattleOutcome::Won ? lastWave : wave;
}

int GameResultInformation::GetBossKillCount(BossType boss) const {
  const int* count = m_bossKillCounts.Find(std::string(NameOf(boss)));
  return count ? *count : 0;
}

void GameResultInformation::SetBossKillCountMine(BossType boss, int count) {
  m_bossKillCounts[std::string(NameOf(boss))] = count;
}

}  // namespace Viza
