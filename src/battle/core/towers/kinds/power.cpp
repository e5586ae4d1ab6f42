#include "battle/core/towers/kinds/neighbour_buffer.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Increases the critical hit rate of neighbouring dice.
class Power : public NeighbourBuffer {
 public:
  Power() : NeighbourBuffer(SlotBuffType::CriticalRateUp, AdditionalType::CriticalIncreaseRate) {}

 private:
  Growing<float> Rate() const override { return {0.01f * Pips(), 0.001f, 0.015f}; }
};
const TowerFactory::Entry<Power> s_power{VizaType::Power};

}  // namespace
}  // namespace Viza
