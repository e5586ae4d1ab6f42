#include "services/play/tower_habits.h"

#include "rules/towers/viza_type.h"

#include <algorithm>
#include <array>

namespace Viza {

const TowerHabit* FindHabit(VizaType type) {
  using enum VizaType;
  static constexpr std::array kHabits{
      // Have a special effect on monsters
      TowerHabit{Blizzard, 0.6}, TowerHabit{Flood, 0.6}, TowerHabit{Frozen, 0.6}, TowerHabit{Infect, 0.6},
      TowerHabit{Virus, 0.6}, TowerHabit{Weakener, 0.6}, TowerHabit{Web, 0.6},
      // Help their neighbours only a little, so they are best merged
      TowerHabit{Power, 0.2}, TowerHabit{Speed, 0.2},
      // Turn into another die
      TowerHabit{Growth, 1, 1}, TowerHabit{Lucky, 0, 2}, TowerHabit{Joker, 0.8},
      // Produce summon points
      TowerHabit{Factory, 0.5}, TowerHabit{.type = Soul, .pipValue = 0.6, .pointsPerPip = 100},
      // Have an effect when they are merged
      TowerHabit{Combo, 1, 0, 0.5}, TowerHabit{Ninja, 0.2, 0, 1}, TowerHabit{Summoner, 0.2, 0, 1},
      TowerHabit{Medic, 0.2, 0, -1},  // adds a pip to one of the other player's dice
  };
  const auto habit = std::ranges::find(kHabits, type, &TowerHabit::type);
  return habit == kHabits.end() ? nullptr : &*habit;
}

}  // namespace Viza
