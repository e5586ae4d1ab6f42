#include "records/player_history.h"

#include <algorithm>

namespace Viza {

BattleOutcome PlayerData_History::Outcome() const {
  using enum BattleOutcome;
  if (outcome) return *outcome;
  if (isDraw) return Draw;
  if (gameMode == GameMode::Coop) return Won;
  if (gameMode == GameMode::Dungeon) return isCompleted ? Won : Lost;
  if (!isWin) return Lost;
  // A duel against a stranger was void if the winner got neither trophies nor coins.
  const bool hasWonNothing = trophyDiff == 0 && wonCoin == 0;
  return gameMode == GameMode::Battle && !wasBattleWithFriend && hasWonNothing ? Void : Won;
}

int PlayerData_History::GetCoinsWithBoost() const {
  const float addedFactor = std::max(boostFactor.value_or(1) - 1, 0.0f);
  return wonCoin + static_cast<int>(static_cast<float>(wonCoin) * addedFactor);
}

}  // namespace Viza
