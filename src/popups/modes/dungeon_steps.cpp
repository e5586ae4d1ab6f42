#include "popups/modes/dungeon_steps.h"

#include <algorithm>
#include <cmath>

namespace Viza {

REGISTER_COMPONENT(DungeonSteps);

void DungeonSteps::SetLevel(int current, int max) {
  const int shown = std::clamp(max, 1, static_cast<int>(bars.size()));
  const float done = static_cast<float>(current * shown) / static_cast<float>(std::max(1, max));
  const float count = std::nearbyint(done);  // rounds halves to the even number
  for (int i = 0; i < static_cast<int>(bars.size()); ++i) {
    Image& bar = *bars[static_cast<std::size_t>(i)];
    bar.Object().SetActive(i < shown);
    bar.colour = static_cast<float>(i) < count ? litColour : unlitColour;
  }
}

}  // namespace Viza
