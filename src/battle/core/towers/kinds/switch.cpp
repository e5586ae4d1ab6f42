#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// A die that the player can drag onto another kind with equal pips. The two dice then swap places. The other
/// die keeps its creation time, on which the damage of some kinds depends.
class Switch : public NormalTowerBase {
  TowerStats Stats() const override { return {1, 0, 0, 20, 15, 40}; }

  bool IsMergeableTo(const NormalTowerBase& target) const override { return IsBasicallyMergeableTo(target); }
  bool MergeTo(NormalTowerBase& target) override {
    if (!target.Transfusable() && NormalTowerBase::IsMergeableTo(target))
      return NormalTowerBase::MergeTo(target);  // the target is another Switch
    if (!IsMergeableTo(target)) return false;
    player->VizaField.PlaceNormalTower(fieldPosition, target.vizaType, target.dotCount,
                                       VizaCreationType::Switch, target.creationServerTimestamp);
    player->VizaField.PlaceNormalTower(target.fieldPosition, vizaType, dotCount, VizaCreationType::Switch);
    return true;
  }
};
const TowerFactory::Registration<Switch> s_switch{VizaType::Switch};

}  // namespace
}  // namespace Viza
