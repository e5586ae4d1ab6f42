#include "battle/core/battle.h"
#include "battle/core/towers/kinds/installing_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Places traps that damage the monsters crossing them.
class Trap : public LayingTower {
  static constexpr UpgradeValue<int> kTrapDamage{100, 10, 100};
  static constexpr UpgradeValue<float> kTrapDuration{2, 0.15f, 0.5f};

  TowerStats Stats() const override { return {4, -0.01f, -0.01f, 0, 0, 0}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::TrapDamage, kTrapDamage);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::TrapDuration, kTrapDuration, Unit::Seconds);
  }

  void PlaceObject(Vec2 offset, int powerUp) override {
    const int end =
        GetBattle().GSM->GameTimestamp() + static_cast<int>(ValueOf(kTrapDuration, powerUp) * 1000);
    Install(InstallationType::Trap, PickPathFraction(),
            {offset.x, offset.y, 0.0f, BuffedDamageOf(kTrapDamage, powerUp), end});
  }
};
const TowerFactory::Registration<Trap> s_trap{VizaType::Trap};

}  // namespace
}  // namespace Viza
