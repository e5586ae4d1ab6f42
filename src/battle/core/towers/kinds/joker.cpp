#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// When it is dragged onto a die of another kind with equal pips, it turns into a copy of that die.
class Joker : public NormalTowerBase {
  TowerStats Stats() const override { return {1.5f, 0, 0, 10, 10, 10}; }
  VizaLook Look() const override { return {.rainbow = true}; }

  bool IsMergeableTo(const NormalTowerBase& target) const override { return IsBasicallyMergeableTo(target); }
  bool MergeTo(NormalTowerBase& target) override {
    if (!target.Transfusable() && NormalTowerBase::IsMergeableTo(target))
      return NormalTowerBase::MergeTo(target);  // the target is another Joker
    if (!IsMergeableTo(target)) return false;
    player->VizaField.PlaceNormalTower(fieldPosition, target.vizaType, target.dotCount,
                                       VizaCreationType::Joker);
    return true;
  }
};
const TowerFactory::Registration<Joker> s_joker{VizaType::Joker};

}  // namespace
}  // namespace Viza
