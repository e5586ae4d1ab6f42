#include "battle/core/monsters/bosses/shooting_boss.h"

namespace Viza {
namespace {

/// Removes dice with its sickle.
struct GrimReaper : ShootingBoss {
  GrimReaper()
      : ShootingBoss({.type = BossType::GrimReaper,
                      .balanceValues = &ConstantsBoss::grimReaper,
                      .hasOwnFirstInterval = true,
                      .attackDelayMilliseconds = 833},
                     "Support/EraseAid") {}
};
const GamePools::Registration<GrimReaper> s_grimReaper("Boss/GrimReaper");

}  // namespace
}  // namespace Viza
