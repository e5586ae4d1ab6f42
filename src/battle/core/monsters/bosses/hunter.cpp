#include "battle/core/monsters/bosses/shooting_boss.h"

namespace Viza {
namespace {

/// Removes pips from dice with its shots.
struct Hunter : ShootingBoss {
  Hunter()
      : ShootingBoss({.type = BossType::Hunter,
                      .balanceValues = &ConstantsBoss::hunter,
                      .hasOwnFirstInterval = true,
                      .attackDelayMilliseconds = 100},
                     "Support/HunterAid") {}
};
const GamePools::Registration<Hunter> s_hunter("Boss/Hunter");

}  // namespace
}  // namespace Viza
