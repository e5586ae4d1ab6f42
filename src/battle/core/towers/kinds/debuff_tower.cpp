#include "battle/core/towers/kinds/debuff_tower.h"

#include "battle/core/battle.h"
#include "rules/constants/battle.h"

namespace Viza {

Monster* DebuffTower::SelectMonster() {
  const auto& ordered = player->MonsterManager.OrderedMonstersByDistance();
  for (std::size_t i = ordered.size(); i-- > 0;)
    if (ordered[i]->IsActive() && ordered[i]->IsAlive() && !ordered[i]->FindDebuff(m_debuff))
      return ordered[i];
  return NormalTowerBase::SelectMonster();
}

void DebuffTower::ApplyDebuffTo(Monster& target, int powerUp, int attackBuffRate) const {
  target.ApplyDebuff(*player, m_debuff,
                     {.dotCount = dotCount,
                      .classLevel = classLevel,
                      .powerUp = powerUp,
                      .fieldPosition = fieldPosition,
                      .attackBuffRate = attackBuffRate},
                     Constants::maxDebuffStack);
}

}  // namespace Viza
