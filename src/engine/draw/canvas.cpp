#include "engine/draw/canvas.h"

#include <algorithm>

#include "engine/draw/camera.h"
#include "engine/world.h"

namespace Engine {

REGISTER_COMPONENT(Canvas);

static PerWorld<std::vector<Canvas*>> s_canvases;

bool Canvas::IsOutermost() const {
  const SceneObject* parent = Object().Parent();
  return !parent || !parent->GetHereOrAbove<Canvas>();
}

Canvas* Canvas::Of(const SceneObject& object) { return object.GetHereOrAbove<Canvas>(); }

void Canvas::OnCreated() { s_canvases->push_back(this); }
void Canvas::OnDestroyed() { std::erase(s_canvases.Get(), this); }

void Canvas::FitToWindow() {
  if (!Object().IsActiveInScene() || !IsOutermost()) return;
  const Camera& camera = Camera::Main();
  const Vec2 window = ScreenSize();
  const float height = std::max(kMinHeight, kMinWidth * window.y / window.x);
  Rect& rect = Object().GetOrAddRect();
  rect.anchorMin = rect.anchorMax = rect.pivot = {0.5f, 0.5f};
  rect.sizeDelta = {height * window.x / window.y, height};
  Object().scale = Vec2{1, 1} * (2 * camera.size / height);
  Object().SetWorldPosition(camera.Object().WorldPosition());
}

/// Fits the outermost canvases to the window, even those whose component is disabled, because canvases inside
/// them depend on their size.
void FitCanvases() {
  for (Canvas* canvas : s_canvases.Get()) canvas->FitToWindow();
}

}  // namespace Engine
