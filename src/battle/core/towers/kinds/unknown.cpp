#include "battle/core/towers/normal_tower_base.h"

namespace Viza {
namespace {

/// Stands for a kind that is still to be told, one for each rarity.
class Unknown : public NormalTowerBase {
  TowerStats Stats() const override { return {1, 0, 0, 100, 10, 10}; }
};
const TowerKind::Entry<Unknown> s_common{VizaType::UnknownCommon, Target::None};
const TowerKind::Entry<Unknown> s_rare{VizaType::UnknownRare, Target::None};
const TowerKind::Entry<Unknown> s_epic{VizaType::UnknownEpic, Target::None};
const TowerKind::Entry<Unknown> s_legend{VizaType::UnknownLegend, Target::None};

}  // namespace
}  // namespace Viza
