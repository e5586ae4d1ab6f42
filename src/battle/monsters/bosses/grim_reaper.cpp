#include "battle/core/battle.h"
#include "battle/monsters/boss.h"
#include "battle/monsters/boss_attack_aid.h"
#include "battle/monsters/viza_pick.h"
#include "battle/towers/normal_tower_base.h"

namespace Viza {
namespace {

/// Takes dice away with its sickle.
class GrimReaper : public Boss {
 public:
  GrimReaper()
      : Boss({.type = BossType::GrimReaper,
              .factor = &ConstantsBoss::grimReaper,
              .hasFirstInterval = true,
              .attackTime = 833}) {}

 protected:
  void Act(Player& target) override {
    if (!GetBattle().IsMaster()) return;
    if (const NormalTowerBase* viza = PickViza(target))
      BossAttackAid::InstantiatePhotonObject("Support/EraseAid", target, *this, viza->fieldPosition,
                                             viza->vizaType);
  }
};
const GamePools::Entry<GrimReaper> s_grimReaper("Boss/GrimReaper");

}  // namespace
}  // namespace Viza
