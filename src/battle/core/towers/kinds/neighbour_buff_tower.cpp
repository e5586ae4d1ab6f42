#include "battle/core/towers/kinds/neighbour_buff_tower.h"

#include "battle/core/player.h"

namespace Viza {

void NeighbourBuffTower::ApplyStaticBuff() {
  if (!IsCreatedAndReady()) return;
  m_rate = ValueOf(Rate(), GetTowerPowerUp());
  for (const FieldPosition beside : fieldPosition.GetNSEW())
    if (VizaField::Slot* slot = player->VizaField.FindSlot(beside))
      slot->buff.AddBuffInThisFrame(m_type, m_rate);
}

}  // namespace Viza
