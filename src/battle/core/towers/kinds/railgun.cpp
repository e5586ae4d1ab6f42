#include "battle/core/battle.h"
#include "battle/core/towers/kinds/projectile_tower.h"
#include "rules/constants/battle.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Does more damage to fast monsters. If a shot kills a monster, the remaining damage hits the next monster,
/// if that is near enough. With the skill SupersonicBullet, shots may also pierce monsters that survive.
class Railgun : public ProjectileTower {
  TowerStats Stats() const override { return {3, -0.01f, -0.05f, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::BaseAttackDamageIncrease, DamageIncreaseRate(), Unit::Percent);
  }
  std::vector<TowerSkill> TowerSkills() const override {
    return {{3,
             NormalTowerSkillType::SupersonicBullet,
             {{tdFactor.nsscf, Unit::Float}, {tdFactor.nspp, Unit::Percent}}}};
  }
  bool HasCannon() const override { return true; }  // regardless of the number of pips
  UpgradeValue<float> DamageIncreaseRate() const { return {tdFactor.bdar, tdFactor.cldar, tdFactor.pudar}; }

  void OnInit() override { ReduceTickToPeriod(300); }
  void PlayAttackSound() override { PlaySound("Railgun", "OppRailgun"); }

  void Fire(int pipIndex, Monster* monster, int powerUp) override {
    if (!monster || IsSilenced()) return;
    BulletLogic bullet = AimAndCreateBullet(pipIndex, *monster, powerUp);
    const bool hasSupersonicBullet = HasSkill(NormalTowerSkillType::SupersonicBullet);
    float factor = std::max(monster->speed / Constants::monsterSpeed, Constants::railgunMinDamageMultiFactor);
    const bool isTargetFast = factor > 1;
    if (isTargetFast && hasSupersonicBullet) factor *= tdFactor.nsscf;
    bullet.muzzleOffset = {0, 0.09f};
    bullet.speed = Constants::railgunBulletSpeed;
    bullet.look = kNormalBullet;
    if (isTargetFast && hasSupersonicBullet) {
      bullet.look = kSupersonicBullet;
      GetBattle().Show({.kind = Cue::Effect,
                        .name = "Effect/RailgunSupersonic",
                        .at = bullet.MuzzlePosition(),
                        .to = monster->Position()});
    }
    Shoot(bullet, CriticalizeDamage(DamageForSpeed(factor, powerUp)));
  }
  std::int64_t DamageForSpeed(float damageMultiFactor, int powerUp) const {
    if (damageMultiFactor > 1)
      damageMultiFactor = (damageMultiFactor - 1) * (ValueOf(DamageIncreaseRate(), powerUp) + 1) + 1;
    return static_cast<std::int64_t>(damageMultiFactor *
                                     static_cast<float>(ProjectileTower::GetDamage(powerUp)));
  }

  void Hit(Projectile& projectile, Monster& target, int powerUp) override {
    Monster* next = FindNextMonsterBehind(target, Constants::railgunRicochetRange);
    const auto flyOn = [&](const char* look) {
      ContinueFlight(projectile, target,
                     {.targetMonster = next,
                      .powerUp = powerUp,
                      .speed = Constants::railgunBulletSpeed,
                      .look = look,
                      .critical = projectile.isCritical});
    };
    if (next && target.HP < projectile.currentDamage) {
      const std::int64_t dealt = target.HP;
      Strike(target, {dealt, projectile.isCritical});
      projectile.currentDamage -= dealt;
      return flyOn(kNormalBullet);
    }
    const bool pierces =
        next && target.HP >= projectile.currentDamage && HasSkill(NormalTowerSkillType::SupersonicBullet);
    if (pierces)
      projectile.currentDamage = static_cast<std::int64_t>(static_cast<float>(projectile.currentDamage) *
                                                           (1 - std::clamp(tdFactor.nsprr, 0.0f, 0.99f)));
    Strike(target, {projectile.currentDamage, projectile.isCritical});
    if (pierces && RandomNumberGen::NextDouble() <= double{tdFactor.nspp}) flyOn(kSupersonicBullet);
  }

  static constexpr auto kNormalBullet = "Bullet/APA", kSupersonicBullet = "Bullet/APA2";
  const ConstantsRailgunFactor& tdFactor = Tuning().towers.railgun;
};
const TowerFactory::Registration<Railgun> s_railgun{VizaType::Railgun};

}  // namespace
}  // namespace Viza
