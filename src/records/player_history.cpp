#include "records/player_history.h"

namespace Viza {

BattleOutcome PlayerData_History::Outcome() const {
  using enum BattleOutcome;
  if (outcome) return *outcome;
  if (isDraw) return Draw;
  if (gameMode == GameMode::Coop) return Won;
  if (gameMode == GameMode::Dungeon) return isCompleted ? Won : Lost;
  if (!isWin) return Lost;
  // A duel with a stranger that is won brings something, or it was void
  const bool hasBroughtNothing = trophyDiff == 0 && wonCoin == 0;
  return gameMode == GameMode::Battle && !wasBattleWithFriend && hasBroughtNothing ? Void : Won;
}

}  // namespace Viza
