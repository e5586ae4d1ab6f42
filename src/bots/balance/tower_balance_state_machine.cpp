#include "bots/balance/tower_balance_state_machine.h"

#include "battle/core/battle.h"
#include "engine/format.h"
#include "engine/log.h"
#include "rules/waves/monster_spawner.h"

namespace Viza {

void TowerBalanceStateMachine::Do() {
  using enum GameState;
  if (Is(TowerBalance_Waiting)) return SetGameState(TowerBalance_Progress, 0);
  if (!Is(TowerBalance_Progress)) return;
  MonsterManager& monsters = battle->Player.MonsterManager;
  if (CurrentPhaseStep() == 0) {
    gameStateInfo.startServerTimestamp = GameTimestamp();
    monsters.StartWave(tick);
    return SetGameState(TowerBalance_Progress, 1);
  }
  const float wave = monsters.monsterSpawner->GetTotalTime(gameStateInfo.waveRound);
  if (monsters.TickInWave() > battle->SecondsToTicks(wave)) monsters.StartWave(tick);
  monsters.InWave();
  KeepOneMonsterAtPathEnd();
}

/// Keeps one monster just before the end of the path, and removes the others that get there. So no monster
/// gets through.
void TowerBalanceStateMachine::KeepOneMonsterAtPathEnd() {
  const MonsterManager& monsters = battle->Player.MonsterManager;
  bool isHeld = false;
  for (std::size_t i = 0; i < monsters.Monsters().size(); ++i) {
    Monster& monster = *monsters.Monsters()[i];
    const float end = monsters.TotalDistance() - monster.Radius() - 0.1f;
    if (!monster.IsActive() || monster.distance < end) continue;
    std::exchange(isHeld, true) ? monster.Remove() : monster.SetDistance(end);
  }
}

// ---- Pausing the test

void TowerBalanceStateMachine::SetTowerBalanceGameState(GameState state, int progress) {
  Log(Format("Set tower balance state {0} {1}", state, progress));
  SetGameState(state, progress);
}

void TowerBalanceStateMachine::Pause() {
  if (towerBalancePause()) return;
  progressWhenUnpaused = CurrentPhaseStep();
  SetTowerBalanceGameState(GameState::TowerBalance_Pause, 0);
}
void TowerBalanceStateMachine::Unpause() {
  if (towerBalancePause()) SetTowerBalanceGameState(GameState::TowerBalance_Progress, progressWhenUnpaused);
}

/// Runs a step of the test. During a pause, stops the battle's clock instead, so that the dice don't catch up
/// afterwards.
void TowerBalanceStateMachine::OnFixedStep() {
  if (towerBalancePause()) {
    pausedTimestamp += GameTimestamp() - m_lastRunningAt;
    return;
  }
  m_lastRunningAt = GameTimestamp();
  GameStateMachine::OnFixedStep();
}

}  // namespace Viza
