#include "battle/core/battle.h"
#include "battle/core/monsters/boss.h"
#include "battle/core/monsters/boss_attack_aid.h"
#include "battle/core/monsters/find_dice.h"
#include "battle/core/towers/normal_tower_base.h"

namespace Viza {
namespace {

/// Silences dice that aren't silenced yet.
class Silencer : public Boss {
 public:
  Silencer()
      : Boss({.type = BossType::Silencer,
              .balanceValues = &ConstantsBoss::silencer,
              .attackDelayMilliseconds = 150}) {}

 protected:
  void Act(Player& target) override {
    if (!GetBattle().IsMaster()) return;
    const auto isNotSilenced = [](const NormalTowerBase& viza) { return !viza.IsSilenced(); };
    if (const NormalTowerBase* viza = PickRandomDie(target, isNotSilenced))
      BossAttackAid::InstantiatePhotonObject("Support/SilencerAid", target, *this, viza->fieldPosition);
  }
};
const GamePools::Registration<Silencer> s_silencer("Boss/Silencer");

}  // namespace
}  // namespace Viza
