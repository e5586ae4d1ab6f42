#include "rules/battles/game_state_validation.h"

#include <algorithm>

#include "rules/battles/game_state_info.h"

namespace Viza {

bool IsValidGameState(const GameStateInfo& phase, int now) {
  constexpr int kMostRounds = 10'000, kMostBosses = 100, kAhead = 10'000;
  const auto isBetween = [](int value, int least, int most) { return value >= least && value <= most; };
  return !NameOf(phase.gameState).empty() &&
         isBetween(phase.currentStateProgress, PhaseStep::Entered, PhaseStep::Pausing) &&
         isBetween(phase.waveRound, 0, kMostRounds) &&
         isBetween(phase.spawnedBossCountInWave, 0, kMostBosses) &&
         std::ssize(phase.currentBoss) <= kMostBosses &&
         std::ranges::none_of(phase.currentBoss, [](BossType boss) { return NameOf(boss).empty(); }) &&
         isBetween(phase.startServerTimestamp, 0, now + kAhead) &&
         isBetween(phase.startRoomServerTimestamp, 0, now + kAhead);
}

}  // namespace Viza
