#include "battle/core/monsters/bosses/shooting_boss.h"

#include "battle/core/battle.h"
#include "battle/core/monsters/boss_attack_aid.h"
#include "battle/core/monsters/find_dice.h"
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {

void ShootingBoss::Act(Player& target) {
  if (!GetBattle().IsMaster()) return;
  if (const NormalTowerBase* viza = PickRandomDie(target))
    BossAttackAid::InstantiatePhotonObject(m_shotPath, target, *this, viza->fieldPosition, viza->vizaType);
}

}  // namespace Viza
