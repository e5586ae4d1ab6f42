#include "battle/core/towers/kinds/neighbour_buff_tower.h"

#include "battle/core/player.h"

namespace Viza {

void NeighbourBuffTower::ApplyStaticBuff() {
  if (!IsCreatedAndReady()) return;
  m_buffFraction = ValueOf(Rate(), GetTowerPowerUp());
  for (const FieldPosition beside : fieldPosition.GetNSEW())
    if (VizaField::Slot* slot = player->VizaField.FindSlot(beside))
      slot->buff.AddBuffInThisFrame(m_type, m_buffFraction);
}

}  // namespace Viza
