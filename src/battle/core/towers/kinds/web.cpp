#include "battle/core/towers/normal_tower_base.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Some of its hits stop the monster for a while.
class Web : public NormalTowerBase {
  static constexpr UpgradeValue kParalysisChance{0.04f, 0.01f, 0.02f};

  TowerStats Stats() const override { return {1, 0, 0, 50, 10, 50}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::ChanceOfParalysis, kParalysisChance, Unit::Percent);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::ParalysisDuration, UpgradeValue{4.0f, 0.1f, 0.8f}, Unit::Seconds);
  }
  void Attack(Monster& target, int powerUp) override {
    if (ValueOf(kParalysisChance, powerUp) >= static_cast<float>(RandomNumberGen::NextDouble()))
      target.ApplyDebuff(*player, DebuffTrait::Web,
                         {.dotCount = dotCount,
                          .classLevel = classLevel,
                          .powerUp = powerUp,
                          .fieldPosition = fieldPosition},
                         1);
    NormalTowerBase::Attack(target, powerUp);
  }
};
const TowerFactory::Registration<Web> s_web{VizaType::Web};

}  // namespace
}  // namespace Viza
