#include "battle/core/battle.h"
#include "battle/monsters/boss.h"
#include "battle/monsters/boss_attack_aid.h"
#include "battle/monsters/viza_pick.h"
#include "battle/towers/normal_tower_base.h"

namespace Viza {
namespace {

/// Shoots pips onto dice.
class Reinforcer : public Boss {
 public:
  Reinforcer()
      : Boss({.type = BossType::Reinforcer,
              .factor = &ConstantsBoss::reinforcer,
              .hasFirstInterval = false,
              .attackTime = 100}) {}

 protected:
  void Act(Player& target) override {
    if (!GetBattle().IsMaster()) return;
    if (const NormalTowerBase* viza = PickViza(target))
      BossAttackAid::InstantiatePhotonObject("Support/ReinforcerAid", target, *this, viza->fieldPosition,
                                             viza->vizaType);
  }
};
const GamePools::Entry<Reinforcer> s_reinforcer("Boss/Reinforcer");

}  // namespace
}  // namespace Viza
