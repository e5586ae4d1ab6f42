#include "battle/core/battle.h"
#include "battle/core/towers/tower_base.h"
#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// A slow effect that grows with the number of stacks.
struct FrozenDebuff : SlowDebuff {
  float GetSlowEffect(const Monster& monster) const override {
    const int powerUpNow = GetApplyingSide(monster).GetVizaPowerUp(VizaType::Frozen);
    const float one = GetUpgradeValue(0.05f, 0.005f, 0.02f, classLevel, powerUpNow);
    return std::min(Constants::maxDebuffSlowEffect, one * static_cast<float>(stack));
  }
};
const DebuffFactory::Registration<FrozenDebuff> s_frozenDebuff{DebuffTrait::Frozen};

}  // namespace
}  // namespace Viza
