#include "rules/battles/game_state_validation.h"

#include <algorithm>

#include "rules/battles/game_state_info.h"

namespace Viza {

bool IsValidGameState(const GameStateInfo& phase, int now) {
  constexpr int kMaxRounds = 10'000, kMaxBosses = 100, kMaxLead = 10'000;
  const auto isBetween = [](int value, int least, int most) { return value >= least && value <= most; };
  return !NameOf(phase.gameState).empty() &&
         isBetween(phase.currentStateProgress, PhaseStep::Entered, PhaseStep::Pausing) &&
         isBetween(phase.waveRound, 0, kMaxRounds) &&
         isBetween(phase.spawnedBossCountInWave, 0, kMaxBosses) &&
         std::ssize(phase.currentBoss) <= kMaxBosses &&
         std::ranges::none_of(phase.currentBoss, [](BossType boss) { return NameOf(boss).empty(); }) &&
         isBetween(phase.startServerTimestamp, 0, now + kMaxLead) &&
         isBetween(phase.startRoomServerTimestamp, 0, now + kMaxLead);
}

}  // namespace Viza
