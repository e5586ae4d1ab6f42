// Places a battle's obstacles, and the dice with which a dungeon begins. Only the master does this, for both
// sides.
#include "battle/core/battle.h"
#include "battle/core/gimmicks/pick_logic.h"
#include "battle/core/tuning.h"
#include "rules/random_number_gen.h"

namespace Viza {

void GameStateMachine::SetupCoopAndDungeonBoards() {
  if (battle->gameMode == GameMode::Coop)
    for (Player* side : battle->sides) side->VizaField.InstallGimmickForCoop();
  if (battle->gameMode != GameMode::Dungeon) return;
  const auto& waves = battle->dungeonWaves;
  if (!waves) return;
  for (Player* side : battle->sides) side->VizaField.InstallTowerForDungeon(*waves);
  for (Player* side : battle->sides) side->VizaField.InstallGimmickForDungeon(*waves);
}

/// In duels, places the wave's new obstacles, if it has any.
void GameStateMachine::SetupDuelWaveGimmicks() {
  if (battle->gameMode != GameMode::Battle && battle->gameMode != GameMode::Mirror) return;
  const Gimmick::PickArguments pick{
      .Random = Gimmick::SeededRandom(m_clock.UnixSeconds()),
      .WaveNumber = gameStateInfo.waveRound,
      .BossType = FirstBoss(),
      .Trophy = battle->Player.GetTrophy(),
      .IsSkip = RandomNumberGen::IsPercentage(static_cast<int>(Tuning().general.gsc * 100))};
  for (Player* side : battle->sides) side->VizaField.InstallGimmickForBattle(pick);
}

}  // namespace Viza
