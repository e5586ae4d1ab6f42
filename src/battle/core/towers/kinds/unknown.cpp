#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Placeholder kinds, one per rarity.
class Unknown : public NormalTowerBase {
  TowerStats Stats() const override { return {1, 0, 0, 100, 10, 10}; }
};
const TowerFactory::Registration<Unknown> s_common{VizaType::UnknownCommon};
const TowerFactory::Registration<Unknown> s_rare{VizaType::UnknownRare};
const TowerFactory::Registration<Unknown> s_epic{VizaType::UnknownEpic};
const TowerFactory::Registration<Unknown> s_legend{VizaType::UnknownLegend};

}  // namespace
}  // namespace Viza
