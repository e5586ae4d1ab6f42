/*
 * Moves the emoticon's picture from a start point to its target, one step per frame, and then
 * closes the popup.
 */
#include "popups/progression/earned_emoticon_popup.h"

#include "engine/clock.h"
#include "engine/world.h"
#include "rules/rewards/emoticon_types.h"

namespace Viza {

REGISTER_COMPONENT(EarnedEmoticonPopup);

void EarnedEmoticonPopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
}

void EarnedEmoticonPopup::Play(Emoticon::Types emoticon, Vec2 from) {
  emoticonImage->sprite = "emoticon/" + std::string(NameOf(emoticon));
  StartRoutine(Fly(from));
}

Routine EarnedEmoticonPopup::Fly(Vec2 from) {
  SceneObject& picture = emoticonImage->Object();
  const Vec2 to = endTarget->WorldPosition();
  for (float progress = 0; progress < 1; progress += World::Current().GetClock().DeltaTime() / duration) {
    // Each axis has its own curve, so the path can bend: over a distance of (100, 200), curve
    // values of 0.5 and 0.25 give an offset of (50, 50).
    picture.SetWorldPosition(from + (to - from) * Vec2{curveX(progress), curveY(progress)});
    const float size = curveScale(progress);
    picture.scale = {size, size};
    co_await NextFrame{};
  }
  Close();
}

}  // namespace Viza
