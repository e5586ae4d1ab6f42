#include "battle/core/battle.h"
#include "battle/core/towers/tower_base.h"
#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// A slow effect that can be applied several times. Each time, the pips of the die are added to `dotCount`,
/// which makes the effect stronger.
struct BlizzardDebuff : SlowDebuff {
  float GetSlowEffect(const Monster& monster) const override {
    const int powerUpNow = GetApplyingSide(monster).GetVizaPowerUp(VizaType::Blizzard);
    const float effectPerPip = GetUpgradeValue(0.05f, 0.005f, 0.01f, classLevel, powerUpNow);
    return std::min(Constants::maxDebuffSlowEffect, effectPerPip * static_cast<float>(dotCount));
  }
};
const DebuffFactory::Registration<BlizzardDebuff> s_blizzardDebuff{DebuffTrait::Blizzard};

}  // namespace
}  // namespace Viza
