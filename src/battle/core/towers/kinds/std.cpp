#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/standard_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Plain dice with the stats of StandardTower.
class Std : public NormalTowerBase {
  TowerStats Stats() const override {
    const StandardTower& tower = StandardTower::current;
    return {tower.coolTime, 0, 0, tower.dmg, tower.clDmg, tower.puDmg};
  }
};
const TowerFactory::Registration<Std> s_std1{VizaType::Std1};
const TowerFactory::Registration<Std> s_std2{VizaType::Std2};
const TowerFactory::Registration<Std> s_std3{VizaType::Std3};
const TowerFactory::Registration<Std> s_std4{VizaType::Std4};
const TowerFactory::Registration<Std> s_std5{VizaType::Std5};

}  // namespace
}  // namespace Viza
