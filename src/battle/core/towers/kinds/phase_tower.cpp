#include "battle/core/towers/kinds/phase_tower.h"

#include "battle/core/battle.h"

namespace Viza {

void PhaseTower::LogicSelf() {
  NormalTowerBase::LogicSelf();
  if (!GetBattle().IsMaster()) return;
  const int age = GetBattle().GSM->GameTimestamp() - phaseUpdateServerTimestamp;
  if (static_cast<float>(age) <= PhaseDuration(phase) * 1000) return;
  const int nextPhase = ChooseNextPhase();
  OnNextPhaseChosen(nextPhase);
  player->VizaField.SetVizaPhase(*this, nextPhase);
}

}  // namespace Viza
