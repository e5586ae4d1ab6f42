#include "battle/core/monsters/monster.h"
#include "battle/core/towers/tower_base.h"

namespace Viza {
namespace {

/// Stops the monster for a while. The duration intentionally differs from what the tower's panel shows.
struct WebDebuff : HoldingDebuff {
  float DurationSeconds() const override { return GetUpgradeValue(3.0f, 0.2f, 0.5f, classLevel, powerUp); }
  void Hold(Monster& monster) const override { monster.debuffParalysisEffect = true; }
};
const DebuffFactory::Registration<WebDebuff> s_webDebuff{DebuffTrait::Web};

}  // namespace
}  // namespace Viza
