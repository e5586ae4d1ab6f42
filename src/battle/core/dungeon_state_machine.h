#pragma once
#include "battle/core/game_state_machine.h"

namespace Viza {

/// The phases of a dungeon. The dungeon's wave file defines the last wave and the bosses of each wave. If the
/// first boss of a wave is Souler or Reinforcer, no normal monsters appear in that wave.
class DungeonStateMachine : public GameStateMachine {
 public:
  void SetGameStateEnd() override { EnterEnding(PROGRESS_END_ON_RESULT); }

 protected:
  void Do() override;

 private:
  static constexpr float minBossTime = 1.0f;
  static float minWaveTime();
  void Do_DungeonSelectingBoss();
  void Do_DungeonWave();
  int FinalWave() const;
};

}  // namespace Viza
