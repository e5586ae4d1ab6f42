#include "battle/core/towers/kinds/neighbour_buff_tower.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Makes its neighbours shoot faster.
class Speed : public NeighbourBuffTower {
 public:
  Speed() : NeighbourBuffTower(SlotBuffType::SpeedUp, AdditionalType::AttackSpeedIncrease) {}

 private:
  UpgradeValue<float> Rate() const override { return {0.01f * Pips(), 0.001f * Pips(), 0.02f}; }
};
const TowerFactory::Registration<Speed> s_speed{VizaType::Speed};

}  // namespace
}  // namespace Viza
