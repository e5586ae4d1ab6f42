#include "battle/core/battle.h"
#include "battle/core/towers/kinds/projectile_tower.h"
#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// A die that throws boomerangs, which bounce from monster to monster. They do less damage with each hit,
/// unless the throw was critical.
class Boomerang : public ProjectileTower {
  TowerStats Stats() const override { return {3, -0.01f, -0.05f, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::DamageReduction, DamageReductionRate(), Unit::Percent);
  }
  std::vector<TowerSkill> TowerSkills() const override {
    return {{3,
             NormalTowerSkillType::DeadlyBoomerang,
             {{tdFactor.nscur, Unit::Percent}, {static_cast<float>(tdFactor.nsmml), Unit::Integer}}}};
  }
  VizaLook Look() const override { return {.skillActive = IsDeadlyBoomerangActivated()}; }

  UpgradeValue<float> DamageReductionRate() const { return {tdFactor.bdrr, tdFactor.cldrr, tdFactor.pudrr}; }
  bool IsDeadlyBoomerangActivated() const {
    return HasSkill(NormalTowerSkillType::DeadlyBoomerang) && dotCount >= tdFactor.nsmml;
  }
  void PlayAttackSound() override { PlaySound("Boomerang", player->IsPlayerSelf() ? 1 : 0.5f); }

  void Fire(int pipIndex, Monster* monster, int powerUp) override {
    if (!monster) return;
    BulletLogic bullet = AimAndCreateBullet(pipIndex, *monster, powerUp);
    if (IsSilenced()) return;
    bullet.speed = Constants::boomerangBulletSpeed * 2;
    bullet.look = "Bullet/Boomerang";
    const std::int64_t damage = GetDamage(powerUp);
    const float extraCriticalRate = IsDeadlyBoomerangActivated() ? tdFactor.nscur : 0;
    if (GetBattle().gameType != GameType::TowerBalance)
      return Throw(bullet, CriticalizeDamage(damage, extraCriticalRate));
    // Critical throws bounce differently. The result of the balance test must not depend on luck. So the die
    // throws both a normal and a critical boomerang, with the damage weighted by their probabilities.
    const double criticalChance{std::min(1.0f, Constants::basicCriticalRate + extraCriticalRate)};
    const auto critical = static_cast<double>(CriticalizeDamage(damage, 1).damage);
    Throw(bullet, {std::llround(static_cast<double>(damage) * (1 - criticalChance)), false});
    Throw(bullet, {std::llround(critical * criticalChance), true});
  }
  void Throw(BulletLogic bullet, TowerBase::Hit damage) {
    bullet.critical = damage.isCritical;
    Shoot(bullet, damage).leftChance =
        damage.isCritical ? Constants::boomerangCriticalRicochetCount : Constants::boomerangRicochetCount;
  }

  void Hit(Projectile& projectile, Monster& target, int powerUp) override {
    const auto& ordered = player->MonsterManager.OrderedMonstersByDistance();
    // If there is only one monster, a critical throw does the damage of all its remaining hits at once.
    if (ordered.size() == 1)
      return Strike(target, {projectile.currentDamage * (projectile.isCritical ? projectile.leftChance : 1),
                             projectile.isCritical});
    Strike(target, {projectile.currentDamage, projectile.isCritical});
    if (--projectile.leftChance < 1 || ordered.empty()) return;
    if (!projectile.isCritical)
      projectile.currentDamage = static_cast<std::int64_t>((1 - ValueOf(DamageReductionRate(), powerUp)) *
                                                           static_cast<float>(projectile.currentDamage));
    Monster* next = ordered.back();
    // If the target itself is the foremost monster, bounce back to a monster behind it that is in range.
    if (next == &target)
      for (Monster* one : player->MonsterManager.MonsterAndFollowers(target)) {
        if ((one->Position() - target.Position()).Length() >= Constants::boomerangRicochetRange) break;
        next = one;
      }
    if (next == &target) return;
    ShowEffect("Effect/BoomerangEffect", target.FxSpawnWorldPosition());
    ContinueFlight(projectile, target,
                   {.targetMonster = next,
                    .powerUp = powerUp,
                    .speed = Constants::boomerangBulletSpeed,
                    .look = "Bullet/Boomerang",
                    .critical = projectile.isCritical});
  }

  const ConstantsBoomerangFactor& tdFactor = Tuning().towers.boomerang;
};
const TowerFactory::Registration<Boomerang> s_boomerang{VizaType::Boomerang};

}  // namespace
}  // namespace Viza
