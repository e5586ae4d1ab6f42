#include "battle/core/towers/kinds/phase_tower.h"
#include "battle/core/tuning.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Shoots normally for six seconds, then much faster for a while, and so on.
class Typhoon : public PhaseTower {
  enum Phase { NORMAL_PHASE, MIGHTY_WIND_PHASE };
  static constexpr float normalPhaseDuration = 6;

  TowerStats Stats() const override {
    return {phase == NORMAL_PHASE ? 0.6f : 0.1f, 0, 0, tdFactor.bd, tdFactor.cld, tdFactor.pud};
  }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::TransformationDuration, MightyWindPhaseDuration(), Unit::Seconds);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::TransformationCooldown, UpgradeValue{normalPhaseDuration}, Unit::Seconds);
  }
  VizaLook Look() const override {
    return {.imageIndex = phase,
            .strong = phase != NORMAL_PHASE,
            .turnsPerSecond = phase == NORMAL_PHASE ? 0 : 1.6f};
  }

  UpgradeValue<float> MightyWindPhaseDuration() const { return {tdFactor.bpd, tdFactor.clpd, tdFactor.pupd}; }
  float PhaseDuration(int ofPhase) const override {
    return ofPhase == NORMAL_PHASE ? normalPhaseDuration
                                   : ValueOf(MightyWindPhaseDuration(), GetTowerPowerUp());
  }
  int ChooseNextPhase() const override { return phase == NORMAL_PHASE ? MIGHTY_WIND_PHASE : NORMAL_PHASE; }

  const ConstantsTyphoonFactor& tdFactor = Tuning().towers.typhoon;
};
const TowerFactory::Registration<Typhoon> s_typhoon{VizaType::Typhoon};

}  // namespace
}  // namespace Viza
