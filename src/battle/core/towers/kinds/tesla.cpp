#include "battle/core/towers/kinds/lightning_tower.h"
#include "battle/core/tuning.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Each lightning strikes at most as many monsters as the die has pips.
class Tesla : public LightningTower {
 public:
  Tesla() : LightningTower({"Effect/TeslaField", "Effect/Tesla", "Effect/TeslaLightningBolt"}, 1.5f) {}

 private:
  TowerStats Stats() const override { return {3, 0, 0, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::ChainLightningDamage, ChainLightningDamage());
  }
  UpgradeValue<int> ChainLightningDamage() const { return {tdFactor.bcd, tdFactor.clcd, tdFactor.pucd}; }
  int MaxTargets() const override { return dotCount; }
  void StrikeTarget(Monster& monster, int targetIndex, int powerUp) override {
    Strike(monster,
           BuffedDamageOf(ChainLightningDamage(), powerUp) + (targetIndex == 0 ? GetDamage(powerUp) : 0));
  }

  const ConstantsTeslaFactor& tdFactor = Tuning().towers.tesla;
};
const TowerFactory::Registration<Tesla> s_tesla{VizaType::Tesla};

}  // namespace
}  // namespace Viza
