#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Gives its owner summon points when it is merged, removed or replaced.
class Soul : public NormalTowerBase {
  TowerStats Stats() const override { return {1, 0, 0, 70, 7, 7}; }
  void PlayAttackSound() override { PlaySound("ShotSoul", player->IsPlayerSelf() ? 1 : 0.5f); }
  UpgradeValue<int> SPPerPip() const { return {tdFactor.bsppp, tdFactor.clsppp, tdFactor.pusppp}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::SPGain, SPPerPip(), Unit::Integer);
  }

  bool MergeTo(NormalTowerBase& target) override {
    needSoulUpEffect = false;
    const bool hasMerged = NormalTowerBase::MergeTo(target);
    needSoulUpEffect = !hasMerged;
    return hasMerged;
  }
  void Remove(VizaCreationType why) override {
    if (why != VizaCreationType::Switch) Sacrifice();  // a switched die has only moved
    NormalTowerBase::Remove(why);
  }
  void Sacrifice() {
    const int points = ValueOf(SPPerPip(), GetTowerPowerUp()) * dotCount;
    player->AddSPMine(points);
    if (needSoulUpEffect && player->IsPlayerSelf()) ShowSoulUpEffect(points, centre);
  }

  const ConstantsSoulFactor& tdFactor = Tuning().towers.soul;
  bool needSoulUpEffect = true;  // false during a merge that empties this die's slot
};
const TowerFactory::Registration<Soul> s_soul{VizaType::Soul};

}  // namespace
}  // namespace Viza
