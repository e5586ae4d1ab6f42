#include "battle/core/monsters/bosses/shooting_boss.h"

namespace Viza {
namespace {

/// Adds pips to dice with its shots.
struct Reinforcer : ShootingBoss {
  Reinforcer()
      : ShootingBoss({.type = BossType::Reinforcer,
                      .balanceValues = &ConstantsBoss::reinforcer,
                      .hasOwnFirstInterval = false,
                      .attackDelayMilliseconds = 100},
                     "Support/ReinforcerAid") {}
};
const GamePools::Registration<Reinforcer> s_reinforcer("Boss/Reinforcer");

}  // namespace
}  // namespace Viza
