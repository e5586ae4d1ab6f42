#include "popups/progression/level_up_popup.h"

#include "core/sound/play_sound.h"

namespace Viza {

REGISTER_COMPONENT(LevelUpPopup);

void LevelUpPopup::SetPopup(int previous, int reached) {
  constexpr float kCrestDelay = 0.3f, kCrestFallSeconds = 0.16f;  // seconds
  prevLevel->text = std::to_string(previous);
  nextLevel->text = crestLevel->text = std::to_string(reached);
  crest->Object().SetActive(false);
  CallAfter(kCrestDelay, [this] {
    crest->Object().SetActive(true);  // starts its animation
    PlaySound("Purchased");
  });
  CallAfter(kCrestDelay + kCrestFallSeconds, [] { PlaySound("ChestUnboxLand"); });
}

}  // namespace Viza
