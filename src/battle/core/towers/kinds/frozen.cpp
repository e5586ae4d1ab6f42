#include "battle/core/monsters/monster.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Slows the monsters that it hits. The effect stacks up to three times.
class Frozen : public NormalTowerBase {
  TowerStats Stats() const override { return {1.3f, 0, -0.05f, 30, 5, 30}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::SlowEffect, UpgradeValue{0.05f, 0.005f, 0.02f}, Unit::Percent);
  }
  void Attack(Monster& target, int powerUp) override {
    NormalTowerBase::Attack(target, powerUp);
    target.ApplyDebuff(*player, DebuffTrait::Frozen,
                       {.classLevel = classLevel, .fieldPosition = fieldPosition}, 3);
  }
};
const TowerFactory::Registration<Frozen> s_frozen{VizaType::Frozen};

}  // namespace
}  // namespace Viza
