#include "battle/core/towers/kinds/debuff_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Makes the monsters that it hits take more damage from all towers.
class Weakener : public DebuffTower {
 public:
  Weakener() : DebuffTower(DebuffTrait::Weakener) {}

 private:
  TowerStats Stats() const override { return {1.5f, 0, -0.1f, 60, 15, 30}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::WeakenRate, UpgradeValue{0.05f, 0.001f, 0.04f}, Unit::Percent);
  }
  void Attack(Monster& target, int powerUp) override {
    DebuffTower::Attack(target, powerUp);
    ApplyDebuffTo(target, powerUp, 0);
  }
};
const TowerFactory::Registration<Weakener> s_weakener{VizaType::Weakener};

}  // namespace
}  // namespace Viza
