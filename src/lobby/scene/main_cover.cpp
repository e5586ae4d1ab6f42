#include "lobby/scene/main_cover.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(MainCover);

constexpr float maxCoverAlpha = 0.78125f;
constexpr float coverRecoverTime = 0.05f;

void MainCover::OnCreated() {
  image = &Object().GetOrAdd<Image>();
  image->SetEnabled(false);
  UpdateCoverAlpha(0);
}

void MainCover::UpdateCoverAlpha(float alpha) { image->colour = {0, 0, 0, alpha}; }

void MainCover::SetOn(bool value, bool fast) {
  on = value;
  image->takesTouches = on;  // the lobby can already be touched while the cover fades out
  if (!fast) return;
  image->SetEnabled(on);
  UpdateCoverAlpha(on ? maxCoverAlpha : 0);
}

void MainCover::OnFrame() {
  if (!on && Closed()) return;
  constexpr float kMinVisibleAlpha = 0.02f;
  const float alpha = image->colour.a, target = on ? maxCoverAlpha : 0;
  const float fraction = std::clamp(World::Current().GetClock().DeltaTime() / coverRecoverTime, 0.0f, 1.0f);
  image->SetEnabled(on || alpha >= kMinVisibleAlpha);
  if (alpha != target) UpdateCoverAlpha(alpha + (target - alpha) * fraction);
}

}  // namespace Viza
