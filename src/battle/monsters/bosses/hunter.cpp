#include "battle/core/battle.h"
#include "battle/monsters/boss.h"
#include "battle/monsters/boss_attack_aid.h"
#include "battle/monsters/viza_pick.h"
#include "battle/towers/normal_tower_base.h"

namespace Viza {
namespace {

/// Shoots pips off dice.
class Hunter : public Boss {
 public:
  Hunter()
      : Boss({.type = BossType::Hunter,
              .factor = &ConstantsBoss::hunter,
              .hasFirstInterval = true,
              .attackTime = 100}) {}

 protected:
  void Act(Player& target) override {
    if (!GetBattle().IsMaster()) return;
    if (const NormalTowerBase* viza = PickViza(target))
      BossAttackAid::InstantiatePhotonObject("Support/HunterAid", target, *this, viza->fieldPosition,
                                             viza->vizaType);
  }
};
const GamePools::Entry<Hunter> s_hunter("Boss/Hunter");

}  // namespace
}  // namespace Viza
