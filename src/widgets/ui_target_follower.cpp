#include "widgets/ui_target_follower.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(UITargetFollower);
REGISTER_COMPONENT(UITargetFollowerAsAnchor);

void UITargetFollower::Follow(const SceneObject& anchor) {
  constexpr float kMinSquaredDistance = 0.000001f;  // a squared distance in world units
  if (!targetRectTransform) return;
  const float fraction = std::clamp(smoothSpeed * World::Current().GetClock().DeltaTime(), 0.0f, 1.0f);
  const Vec2 movement = (targetRectTransform->WorldPosition() - anchor.WorldPosition()) * fraction;
  if (movement.x * movement.x + movement.y * movement.y >= kMinSquaredDistance)
    Object().SetWorldPosition(Object().WorldPosition() + movement);
}

void UITargetFollower::OnLateFrame() { Follow(Object()); }

void UITargetFollowerAsAnchor::OnLateFrame() {
  if (anchorRectTransform) Follow(*anchorRectTransform);
}

}  // namespace Viza
