#include "battle/core/towers/kinds/debuff_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Poisons the monsters that it hits.
class Infect : public DebuffTower {
 public:
  Infect() : DebuffTower(DebuffTrait::Infect) {}

 private:
  TowerStats Stats() const override { return {1.2f, 0, -0.1f, 20, 0, 10}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::InfectDamage, UpgradeValue<int>{22, 6, 22});
  }
  void Attack(Monster& target, int powerUp) override {
    DebuffTower::Attack(target, powerUp);
    ApplyDebuffTo(target, powerUp, GetBuffedAttackRate());
  }
};
const TowerFactory::Registration<Infect> s_infect{VizaType::Infect};

}  // namespace
}  // namespace Viza
