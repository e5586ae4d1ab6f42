#include "engine/draw/camera.h"

#include <algorithm>

#include "engine/stage.h"
#include "engine/world.h"

namespace Engine {

REGISTER_COMPONENT(Camera);

static PerWorld<Vec2> s_screenSize(Vec2{1080, 1920});
static PerWorld<std::vector<Camera*>> s_cameras;  // enabled cameras, in the order in which they were enabled

Vec2 ScreenSize() { return s_screenSize; }
void SetScreenSize(Vec2 pixels) { s_screenSize = Vec2{std::max(pixels.x, 1.0f), std::max(pixels.y, 1.0f)}; }

Camera& Camera::Main() {
  if (!s_cameras->empty()) return *s_cameras->back();
  SceneObject& object = World::Current().GetStage().Root().AddChild("Camera");
  return object.Add<Camera>();
}

void Camera::OnEnabled() { s_cameras->push_back(this); }
void Camera::OnDisabled() { std::erase(s_cameras.Get(), this); }

Vec2 Camera::WorldToViewport(Vec2 world) const {
  const Vec2 window = ScreenSize(), offset = world - Object().WorldPosition();
  return {0.5f + offset.x / (2 * size * window.x / window.y), 0.5f + offset.y / (2 * size)};
}
Vec2 Camera::ViewportToWorld(Vec2 viewport) const {
  const Vec2 window = ScreenSize(), visibleSize{2 * size * window.x / window.y, 2 * size};
  return Object().WorldPosition() + (viewport - Vec2{0.5f, 0.5f}) * visibleSize;
}
Vec2 Camera::WorldToScreen(Vec2 world) const { return WorldToViewport(world) * ScreenSize(); }
Vec2 Camera::ScreenToWorld(Vec2 screen) const {
  const Vec2 window = ScreenSize();
  return ViewportToWorld({screen.x / window.x, screen.y / window.y});
}
Vec2 Camera::ScreenToObject(Vec2 screen, const SceneObject& object) const {
  return object.ToWorld().Inverse() * ScreenToWorld(screen);
}

}  // namespace Engine
