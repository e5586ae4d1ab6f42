#include "battle/core/towers/kinds/spreading_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Poisons the monsters that it hits.
class Infect : public SpreadingTower {
 public:
  Infect() : SpreadingTower(DebuffTrait::Infect) {}

 private:
  TowerStats Stats() const override { return {1.2f, 0, -0.1f, 20, 0, 10}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::InfectDamage, Growing<int>{22, 6, 22});
  }
  void Attack(Monster& target, int powerUp) override {
    SpreadingTower::Attack(target, powerUp);
    Spread(target, powerUp, GetBuffedAttackRate());
  }
};
const TowerFactory::Entry<Infect> s_infect{VizaType::Infect};

}  // namespace
}  // namespace Viza
