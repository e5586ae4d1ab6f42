#include <boost/container/static_vector.hpp>

#include "battle/core/battle.h"
#include "battle/core/monsters/boss.h"
#include "battle/core/monsters/boss_attack_aid.h"
#include "rules/constants/board.h"
#include "rules/random_number_gen.h"

namespace Viza {
namespace {

/// Locks slots, with or without a die on them.
class Beholder : public Boss {
 public:
  Beholder()
      : Boss({.type = BossType::Beholder,
              .balanceValues = &ConstantsBoss::beholder,
              .hasOwnFirstInterval = true,
              .attackDelayMilliseconds = 1200}) {}

 protected:
  void Act(Player& target) override {
    if (!GetBattle().IsMaster()) return;
    boost::container::static_vector<FieldPosition, Constants::vizaFieldRow * Constants::vizaFieldColumn> free;
    for (const VizaField::Slot& slot : target.VizaField.VizaSlots())
      if (slot.buff.GetBuff(SlotBuffType::Prison) == 0) free.push_back(slot.position);
    if (free.empty()) return;
    const auto chosen = static_cast<std::size_t>(RandomNumberGen::Next(static_cast<int>(free.size())));
    BossAttackAid::InstantiatePhotonObject("Support/PrisonAid", target, *this, free[chosen]);
  }
};
const GamePools::Registration<Beholder> s_beholder("Boss/Beholder");

}  // namespace
}  // namespace Viza
