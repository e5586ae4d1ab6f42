#include "battle/core/towers/kinds/neighbour_buff_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Increases the critical hit rate of neighbouring dice.
class Power : public NeighbourBuffTower {
 public:
  Power() : NeighbourBuffTower(SlotBuffType::CriticalRateUp, AdditionalType::CriticalIncreaseRate) {}

 private:
  UpgradeValue<float> Rate() const override { return {0.01f * Pips(), 0.001f, 0.015f}; }
};
const TowerFactory::Registration<Power> s_power{VizaType::Power};

}  // namespace
}  // namespace Viza
