#include "battle/core/towers/kinds/phase_tower.h"

#include "battle/core/battle.h"

namespace Viza {

void PhaseTower::LogicSelf() {
  NormalTowerBase::LogicSelf();
  if (!GetBattle().IsMaster()) return;
  const int age = GetBattle().GSM->GameTimestamp() - phaseUpdateServerTimestamp;
  if (static_cast<float>(age) > PhaseDuration(phase) * 1000)
    player->VizaField.SetVizaPhase(*this, ChooseNextPhase());
}

}  // namespace Viza
