#include "battle/core/battle.h"
#include "battle/core/towers/kinds/phase_tower.h"
#include "battle/core/tuning.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Has three phases: slow shots, fast shots, and fast shots that are always critical.
class SolarWind : public PhaseTower {
  enum Phase { SLOW_PHASE, FAST_PHASE, CRITICAL_PHASE };

  TowerStats Stats() const override {
    const float coolTime = phase == FAST_PHASE ? tdFactor.fct : phase == CRITICAL_PHASE ? tdFactor.sct : 0.6f;
    return {coolTime, 0, 0, tdFactor.bd, tdFactor.cld, tdFactor.pud};
  }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::TransformationCooldown, UpgradeValue{PhaseDuration(SLOW_PHASE)},
                    Unit::Seconds);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::Phase1Duration, UpgradeValue{tdFactor.fpd}, Unit::Seconds);
  }
  AdditionalStat AdditionalGamma() const override {
    return MakeStat(AdditionalType::Phase2Duration, UpgradeValue{tdFactor.spd}, Unit::Seconds);
  }
  std::vector<TowerSkill> TowerSkills() const override {
    return {{3,
             NormalTowerSkillType::ContinuousTransformation,
             {{tdFactor.ctncr, Unit::Percent}, {tdFactor.ctr2p, Unit::Percent}}}};
  }
  VizaLook Look() const override {
    return {.imageIndex = phase,
            .strong = phase != SLOW_PHASE,
            .skillActive = phase == CRITICAL_PHASE,
            .turnsPerSecond = 0.4f * static_cast<float>(phase)};
  }

  float PhaseDuration(int ofPhase) const override {
    if (ofPhase == FAST_PHASE) return tdFactor.fpd;
    if (ofPhase == CRITICAL_PHASE) return tdFactor.spd;
    return HasSkill(NormalTowerSkillType::ContinuousTransformation) ? tdFactor.npd * (1 - tdFactor.ctncr)
                                                                    : tdFactor.npd;
  }
  /// With the skill, the third phase sometimes repeats.
  int ChooseNextPhase() const override {
    if (phase < CRITICAL_PHASE) return phase + 1;
    return RollSkill(NormalTowerSkillType::ContinuousTransformation, tdFactor.ctr2p) ? CRITICAL_PHASE
                                                                                     : SLOW_PHASE;
  }
  void OnNextPhaseChosen(int nextPhase) override {
    if (phase == CRITICAL_PHASE && nextPhase == CRITICAL_PHASE)
      player->PlayTowerSkillFx(fieldPosition, NormalTowerSkillType::ContinuousTransformation);
  }

  void Attack(Monster& target, int powerUp) override {
    if (phase != CRITICAL_PHASE) return PhaseTower::Attack(target, powerUp);
    const TowerStats stats = Stats();
    Strike(target, CriticalizeDamage(*player,
                                     GetUpgradeValueLong(stats.BaseDamage, stats.ClassLevelDamage,
                                                         stats.PowerUpDamage, classLevel, powerUp),
                                     1));
  }

  const ConstantsSolarWindFactor& tdFactor = Tuning().towers.solarWind;
};
const TowerFactory::Registration<SolarWind> s_solarWind{VizaType::SolarWind};

}  // namespace
}  // namespace Viza
