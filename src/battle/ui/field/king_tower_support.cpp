#include "battle/ui/field/king_tower_support.h"

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(KingTowerSupport);

const char* KingTowerSupport::GetSupportSprite(Owner owner) {
  return owner == Owner::Player ? "king/cannon" : "king/cannon_inverse";
}

void KingTowerSupport::OnFrame() {
  if (m_recoil <= 0) return;
  m_recoil = std::max(0.0f, m_recoil - World::Current().GetClock().DeltaTime() / 0.18f);
  barrel->Object().SetLocalPosition({0, 66 - 18 * m_recoil});
}

}  // namespace Viza
