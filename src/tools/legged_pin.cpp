#include "tools/legged_pin.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Viza {

REGISTER_COMPONENT(LeggedPin);

void LeggedPin::SetTarget(Vec2 world) {
  const Vec2 target = Object().ToWorld().Inverse() * world, half = Object().Size() * 0.5f;
  const Vec2 hip{std::clamp(target.x, -half.x, half.x), 0}, knee{target.x, std::max(-half.y, target.y)};
  thigh->SetActive(hip.x != knee.x);
  Stretch(*thigh, hip, knee);
  Stretch(*leg, hip.x == knee.x ? hip : knee, target);
}

void LeggedPin::Stretch(SceneObject& bone, Vec2 from, Vec2 to) {
  const Vec2 offset = to - from;
  const float width = bone.Size().x;
  bone.SetLocalPosition(from);
  bone.SetSize({width, std::hypot(offset.x, offset.y) + width / 2});
  bone.rotation = std::atan2(offset.x, -offset.y) * 180 / std::numbers::pi_v<float>;
}

}  // namespace Viza
