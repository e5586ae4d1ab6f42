#include "battle/core/monsters/monster.h"
#include "battle/core/towers/tower_base.h"

namespace Viza {
namespace {

/// A web that holds the monster where it is. How long is meant to differ from what the tower's panel shows.
struct WebDebuff : HoldingDebuff {
  float Duration() const override { return GetUpgradeValue(3.0f, 0.2f, 0.5f, classLevel, powerUp); }
  void Hold(Monster& monster) const override { monster.debuffParalysisEffect = true; }
};
const DebuffFactory::Entry<WebDebuff> s_webDebuff{DebuffTrait::Web};

}  // namespace
}  // namespace Viza
