#include "battle/core/monsters/bosses/shooting_boss.h"

namespace Viza {
namespace {

/// Removes dice with its sickle.
struct GrimReaper : ShootingBoss {
  GrimReaper()
      : ShootingBoss({.type = BossType::GrimReaper,
                      .factor = &ConstantsBoss::grimReaper,
                      .hasFirstInterval = true,
                      .attackTime = 833},
                     "Support/EraseAid") {}
};
const GamePools::Entry<GrimReaper> s_grimReaper("Boss/GrimReaper");

}  // namespace
}  // namespace Viza
