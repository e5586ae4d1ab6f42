#include "battle/ui/field/viza_cover.h"

#include "engine/clock.h"
#include "engine/scene_object.h"
#include "engine/world.h"
#include "rules/constants/battle.h"

namespace Viza {

REGISTER_COMPONENT(VizaCover);

void VizaCover::SetDarkened(bool isOn) {
  if (std::exchange(On, isOn) != isOn && isOn) Object().SetActive(true);
}

void VizaCover::OnFrame() {
  constexpr float kMinVisibleAlpha = 0.01f;
  const float share = World::Current().GetClock().DeltaTime() / Constants::vizaCoverRecoverTime;
  colour.a += ((On ? maxCoverAlpha : 0) - colour.a) * std::clamp(share, 0.0f, 1.0f);
  if (!On && colour.a < kMinVisibleAlpha) Object().SetActive(false);
}

}  // namespace Viza
