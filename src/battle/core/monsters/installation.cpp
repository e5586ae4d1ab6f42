#include "battle/core/monsters/installation.h"

#include "battle/core/battle.h"
#include "battle/core/towers/tower_base.h"

namespace Viza {

bool IInstallation::IsInReach(const Monster& monster, float installationRadius) const {
  return std::abs(monster.distance - distance) <= monster.Radius() + installationRadius;
}

void IInstallation::Strike(Monster& monster, std::int64_t damage, VizaType by, Player& player) {
  const auto hit = TowerBase::CriticalizeDamage(player, damage);
  monster.Damage(hit.damage, monster.FxSpawnWorldPosition(), hit.isCritical, by, &player);
}

/// Searches from the end, because the monsters that are still near were added last.
bool MonsterIdSet::Insert(const Monster& monster) {
  for (std::size_t i = m_ids.size(); i-- > 0;)
    if (m_ids[i] == monster.Id()) return false;
  m_ids.push_back(monster.Id());
  return true;
}

}  // namespace Viza
