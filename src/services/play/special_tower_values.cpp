#include "services/play/special_tower_values.h"

#include "rules/towers/viza_type.h"

#include <algorithm>
#include <array>

namespace Viza {

const SpecialTowerValue* FindSpecialTowerValue(VizaType type) {
  using enum VizaType;
  static constexpr std::array kSpecialValues{
      // Have a special effect on monsters
      SpecialTowerValue{Blizzard, 0.6}, SpecialTowerValue{Flood, 0.6}, SpecialTowerValue{Frozen, 0.6},
      SpecialTowerValue{Infect, 0.6}, SpecialTowerValue{Virus, 0.6}, SpecialTowerValue{Weakener, 0.6},
      SpecialTowerValue{Web, 0.6},
      // Help their neighbours only a little, so they are best merged
      SpecialTowerValue{Power, 0.2}, SpecialTowerValue{Speed, 0.2},
      // Turn into another die
      SpecialTowerValue{Growth, 1, 1}, SpecialTowerValue{Lucky, 0, 2}, SpecialTowerValue{Joker, 0.8},
      // Produce summon points
      SpecialTowerValue{Factory, 0.5},
      SpecialTowerValue{.type = Soul, .pipValue = 0.6, .pointsPerMergedPip = 100},
      // Have an effect when they are merged
      SpecialTowerValue{Combo, 1, 0, 0.5}, SpecialTowerValue{Ninja, 0.2, 0, 1},
      SpecialTowerValue{Summoner, 0.2, 0, 1},
      SpecialTowerValue{Medic, 0.2, 0, -1},  // adds a pip to one of the other player's dice
  };
  const auto specialValue = std::ranges::find(kSpecialValues, type, &SpecialTowerValue::type);
  return specialValue == kSpecialValues.end() ? nullptr : &*specialValue;
}

}  // namespace Viza
