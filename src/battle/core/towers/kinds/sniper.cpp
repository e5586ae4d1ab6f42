#include "battle/core/towers/kinds/random_aimer.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Some of its hits kill the monster at once. Bosses are immune to that.
class Sniper : public RandomAimer {
  TowerStats Stats() const override { return {1.3f, 0, -0.1f, 25, 5, 40}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::ChanceOfInstantDeath, InstantDeathChance(), Unit::Percent);
  }
  UpgradeValue<float> InstantDeathChance() const { return {tdFactor.bdcr, tdFactor.cldcr, tdFactor.pudcr}; }

  void Attack(Monster& target, int powerUp) override {
    if (target.monsterType != MonsterType::Boss &&
        ValueOf(InstantDeathChance(), powerUp) >= static_cast<float>(RandomNumberGen::NextDouble()))
      target.ApplyDebuff(*player, DebuffTrait::Sniper,
                         {.classLevel = classLevel, .fieldPosition = fieldPosition}, 1);
    RandomAimer::Attack(target, powerUp);
  }

  const ConstantsSniperFactor& tdFactor = Tuning().towers.sniper;
};
const TowerFactory::Registration<Sniper> s_sniper{VizaType::Sniper};

}  // namespace
}  // namespace Viza
