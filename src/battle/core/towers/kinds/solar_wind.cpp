#include "battle/core/battle.h"
#include "battle/core/towers/kinds/phase_tower.h"
#include "battle/core/tuning.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Has three phases: slow shots, fast shots, and fast shots that are always critical.
class SolarWind : public PhaseTower {
  TowerStats Stats() const override {
    const float coolTime = phase == 1 ? tdFactor.fct : phase == 2 ? tdFactor.sct : 0.6f;
    return {coolTime, 0, 0, tdFactor.bd, tdFactor.cld, tdFactor.pud};
  }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::TransformationCooldown, Growing{PhaseDuration(0)}, Unit::Seconds);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::Phase1Duration, Growing{tdFactor.fpd}, Unit::Seconds);
  }
  AdditionalStat AdditionalGamma() const override {
    return MakeStat(AdditionalType::Phase2Duration, Growing{tdFactor.spd}, Unit::Seconds);
  }
  std::vector<TowerSkill> TowerSkills() const override {
    return {{3,
             NormalTowerSkillType::ContinuousTransformation,
             {{tdFactor.ctncr, Unit::Percent}, {tdFactor.ctr2p, Unit::Percent}}}};
  }
  VizaLook Look() const override {
    return {.face = phase,
            .strong = phase != 0,
            .skillActive = phase == 2,
            .turns = 0.4f * static_cast<float>(phase)};
  }

  float PhaseDuration(int ofPhase) const override {
    if (ofPhase == 1) return tdFactor.fpd;
    if (ofPhase == 2) return tdFactor.spd;
    return HasSkill(NormalTowerSkillType::ContinuousTransformation) ? tdFactor.npd * (1 - tdFactor.ctncr)
                                                                    : tdFactor.npd;
  }
  int NextPhase() override {
    if (phase < 2) return phase + 1;
    if (!HasSkill(NormalTowerSkillType::ContinuousTransformation) ||
        RandomNumberGen::NextDouble() > double{tdFactor.ctr2p})
      return 0;
    player->PlayTowerSkillFx(fieldPosition, NormalTowerSkillType::ContinuousTransformation);
    return 2;  // repeats the last phase
  }

  void Attack(Monster& target, int powerUp) override {
    if (phase != 2) return PhaseTower::Attack(target, powerUp);
    const TowerStats stats = Stats();
    Strike(target, CriticalizeDamage(*player,
                                     GetUpgradeValueLong(stats.BaseDamage, stats.ClassLevelDamage,
                                                         stats.PowerUpDamage, classLevel, powerUp),
                                     1));
  }

  const ConstantsSolarWindFactor& tdFactor = Tuning().towers.solarWind;
};
const TowerFactory::Entry<SolarWind> s_solarWind{VizaType::SolarWind};

}  // namespace
}  // namespace Viza
