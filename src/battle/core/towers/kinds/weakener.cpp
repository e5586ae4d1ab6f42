#include "battle/core/towers/kinds/spreading_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Makes the monsters that it hits take more damage from all towers.
class Weakener : public SpreadingTower {
 public:
  Weakener() : SpreadingTower(DebuffTrait::Weakener) {}

 private:
  TowerStats Stats() const override { return {1.5f, 0, -0.1f, 60, 15, 30}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::WeakenRate, Growing{0.05f, 0.001f, 0.04f}, Unit::Percent);
  }
  void Attack(Monster& target, int powerUp) override {
    SpreadingTower::Attack(target, powerUp);
    Spread(target, powerUp, 0);
  }
};
const TowerFactory::Entry<Weakener> s_weakener{VizaType::Weakener};

}  // namespace
}  // namespace Viza
