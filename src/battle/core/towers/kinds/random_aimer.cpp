#include "battle/core/towers/kinds/random_aimer.h"

#include "battle/core/player.h"
#include "rules/random_number_gen.h"

namespace Viza {

Monster* RandomAimer::SelectMonster() {
  Monster* any = RandomNumberGen::Pick(player->MonsterManager.OrderedMonstersByDistance());
  return any && any->IsActive() && any->IsAlive() ? any : NormalTowerBase::SelectMonster();
}

}  // namespace Viza
