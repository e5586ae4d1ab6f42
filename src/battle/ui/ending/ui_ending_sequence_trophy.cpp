#include "battle/ui/ending/ui_ending_sequence_trophy.h"

#include <algorithm>
#include <cstdlib>

#include "engine/clock.h"
#include "engine/format.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(UIEndingSequenceTrophy);

void UIEndingSequenceTrophy::TriggerTrophyCount(int count) {
  Object().SetActive(true);
  trophyCount = static_cast<float>(std::abs(count));
  signText->text = count > 0 ? "+" : "-";
  countText->text = "0";
}

void UIEndingSequenceTrophy::OnFrame() {
  if (trophyCount == kIdle) return;
  accTime += World::Current().GetClock().DeltaTime();
  countText->text = ToText(trophyCount * std::min(accTime / AnimTime, 1.0f), "F0");
}

}  // namespace Viza
