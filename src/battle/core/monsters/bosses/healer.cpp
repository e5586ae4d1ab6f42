#include "battle/core/battle.h"
#include "battle/core/monsters/boss.h"

namespace Viza {
namespace {

/// Heals the monsters around it, and itself.
class Healer : public Boss {
 public:
  Healer()
      : Boss({.type = BossType::Healer,
              .balanceValues = &ConstantsBoss::healer,
              .attackDelayMilliseconds = 833}) {}

 protected:
  void Act(Player& target) override {
    if (&target != player) return;  // in co-op and dungeons, Act is called for both sides
    for (Monster* monster : player->MonsterManager.OrderedMonstersByDistance())
      if (monster->IsActive() &&
          std::abs(monster->distance - distance) <= monster->Radius() + BalanceValues().radius)
        monster->Heal(BalanceValues().rate);
  }
};
const GamePools::Registration<Healer> s_healer("Boss/Healer");

}  // namespace
}  // namespace Viza
