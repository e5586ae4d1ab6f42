#include "battle/core/monsters/installation.h"

#include <algorithm>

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

/// Keeps `m_ids` sorted, so that thousands of monsters cost little time.
bool MonsterIdSet::Insert(const Monster& monster) {
  const auto place = std::lower_bound(m_ids.begin(), m_ids.end(), monster.Id());
  if (place != m_ids.end() && *place == monster.Id()) return false;
  m_ids.insert(place, monster.Id());
  return true;
}

}  // namespace Viza
