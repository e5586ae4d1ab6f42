#pragma once
#include "battle/core/game_state_machine.h"

namespace Viza {

/// The phases of a dungeon: its file tells the bosses of each wave, which come among the other monsters, and
/// which wave is the last.
class DungeonStateMachine : public GameStateMachine {
 public:
  void SetGameStateEnd() override { EndWith(PROGRESS_END_ON_RESULT); }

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
