#include "battle/ui/guide/game_guide_number.h"

#include "engine/format.h"

namespace Viza {

REGISTER_COMPONENT(GameGuideNumber);

void GameGuideNumber::UpdateNumber(int newNumber) {
  prev = std::exchange(number, newNumber);
  animator->Play("Update");
}

void GameGuideNumber::refreshOld() { oldLabel->text = ToText(number); }

void GameGuideNumber::refreshNew() {
  oldLabel->text = ToText(prev);
  newLabel->text = ToText(number);
}

}  // namespace Viza
