#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/standard_tower.h"

namespace Viza {
namespace {

/// Plain dice for tests and lessons.
class Std : public NormalTowerBase {
  TowerStats Stats() const override {
    const StandardTower& tower = StandardTower::current;
    return {tower.coolTime, 0, 0, tower.dmg, tower.clDmg, tower.puDmg};
  }
};
const TowerKind::Entry<Std> s_std1{VizaType::Std1, Target::None};
const TowerKind::Entry<Std> s_std2{VizaType::Std2, Target::None};
const TowerKind::Entry<Std> s_std3{VizaType::Std3, Target::None};
const TowerKind::Entry<Std> s_std4{VizaType::Std4, Target::None};
const TowerKind::Entry<Std> s_std5{VizaType::Std5, Target::None};

}  // namespace
}  // namespace Viza
