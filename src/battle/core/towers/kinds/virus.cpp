#include "battle/core/monsters/virus_cloud.h"
#include "battle/core/towers/kinds/debuff_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Does no damage itself. Monsters that it has hit leave a harmful cloud when they die.
class Virus : public DebuffTower {
 public:
  Virus() : DebuffTower(DebuffTrait::Virus) {}

 private:
  TowerStats Stats() const override { return {4, -0.01f, -0.1f}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::VirusDamage, kVirusDamage);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::VirusDuration, kVirusDuration, Unit::Seconds);
  }
  void Attack(Monster& target, int powerUp) override {
    ApplyDebuffTo(target, powerUp, GetBuffedAttackRate());
  }
};
const TowerFactory::Registration<Virus> s_virus{VizaType::Virus};

}  // namespace
}  // namespace Viza
