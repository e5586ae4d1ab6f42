#pragma once
#include "battle/core/game_state_machine.h"

namespace Viza {

/// The phases of a co-op battle. Both partners play the same rounds. A round with bosses has the same phases
/// as one without.
class CoopStateMachine : public GameStateMachine {
 public:
  void SetGameStateEnd() override { EnterEnding(PROGRESS_END_ON_RESULT); }

  /// Chooses the bosses of the current round, partly at random. Returns {None} if the round has no boss.
  std::vector<BossType> SelectBoss();

 protected:
  void Do() override;

 private:
  static constexpr float minBossTime = 1.0f;
  static float minWaveTime();
  void Do_CoopSelectingBoss();
  void Do_CoopWave();
  std::vector<BossType> GetBossesByRound(int count);
  std::vector<BossType> MakeRandomBosses(BossType first, int count);
};

}  // namespace Viza
