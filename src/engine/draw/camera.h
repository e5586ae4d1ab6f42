#pragma once
#include "engine/component_type.h"

namespace Engine {

/// The window in pixels. Without a window it keeps a size all the same, so that layouts hold.
Vec2 ScreenSize();
void SetScreenSize(Vec2 pixels);

/// Looks straight at the world. Screen points are pixels, viewport points go from 0 to 1, both from the lower
/// left. There is no perspective: a point looks the same at every depth.
class Camera : public Component {
 public:
  float size = 5;  // half the height that it sees, in world units

  /// The enabled camera that came last. Where a scene has none, a plain one stands in.
  static Camera& Main();

  Vec2 WorldToViewport(Vec2 world) const;
  Vec2 ViewportToWorld(Vec2 viewport) const;
  Vec2 WorldToScreen(Vec2 world) const;
  Vec2 ScreenToWorld(Vec2 screen) const;
  /// In the object's own units, from its pivot.
  Vec2 ScreenToObject(Vec2 screen, const SceneObject& object) const;

  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(Camera, Component, size)
};

}  // namespace Engine
