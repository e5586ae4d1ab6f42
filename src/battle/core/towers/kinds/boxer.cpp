#include "battle/core/player.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Punches the same monster until it is gone. The damage increases with each hit, up to a maximum.
class Boxer : public NormalTowerBase {
  TowerStats Stats() const override { return {0.7f, 0, 0, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::BaseAttackDamageIncrease, DamageIncreaseRate(), Unit::Percent);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::MaxDamageAddRate, UpgradeValue{tdFactor.maxdar}, Unit::Percent);
  }
  std::vector<TowerSkill> TowerSkills() const override {
    return {{3,
             NormalTowerSkillType::StunPunch,
             {{tdFactor.nsspp, Unit::Percent}, {tdFactor.nsspd, Unit::Float}}}};
  }
  UpgradeValue<float> DamageIncreaseRate() const { return {tdFactor.bdar, tdFactor.cldar, tdFactor.pudar}; }

  Monster* SelectMonster() override {
    if (prevTargetId != 0) {
      const auto isPreviousTarget = [this](const Monster& monster) { return monster.Id() == prevTargetId; };
      Monster* previous =
          FindLastAliveIn(player->MonsterManager.OrderedMonstersByDistance(), isPreviousTarget);
      if (previous) return previous;
    }
    sameTargetAttackCount = 0;
    Monster* target = NormalTowerBase::SelectMonster();
    prevTargetId = target ? target->Id() : 0;
    return target;
  }

  std::int64_t GetDamage(int powerUp) const override {
    const std::int64_t damage = NormalTowerBase::GetDamage(powerUp);
    const float rate = std::min(
        tdFactor.maxdar, ValueOf(DamageIncreaseRate(), powerUp) * static_cast<float>(sameTargetAttackCount));
    return damage + static_cast<std::int64_t>(rate * static_cast<float>(damage));
  }
  void Attack(Monster& target, int powerUp) override {
    NormalTowerBase::Attack(target, powerUp);
    ++sameTargetAttackCount;
    CheckStunPunch(target, powerUp);
  }
  /// With the skill, some punches stun the target. The master decides this, and makes the other client show
  /// the effect.
  void CheckStunPunch(Monster& target, int powerUp) const {
    if (!GetBattle().IsMaster() || !RollSkill(NormalTowerSkillType::StunPunch, tdFactor.nsspp)) return;
    target.ApplyDebuff(
        *player, DebuffTrait::BoxerStun,
        {.dotCount = dotCount, .classLevel = classLevel, .powerUp = powerUp, .fieldPosition = fieldPosition},
        1);
    player->PlayTowerSkillFx(fieldPosition, NormalTowerSkillType::StunPunch);
  }

  std::int64_t prevTargetId = 0;  // 0: none
  int sameTargetAttackCount = 0;
  const ConstantsBoxerFactor& tdFactor = Tuning().towers.boxer;
};
const TowerFactory::Registration<Boxer> s_boxer{VizaType::Boxer};

}  // namespace
}  // namespace Viza
