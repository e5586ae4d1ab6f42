#pragma once
#include "engine/component_type.h"

namespace Engine {

/// The size of the painted picture in pixels. It is the window's size, or less if a large window shows the
/// picture enlarged. Worlds without a window have a size as well, because layouts depend on it.
Vec2 ScreenSize();
void SetScreenSize(Vec2 pixels);

/// Shows the world without perspective: depth doesn't change where a point appears. Screen points are in
/// pixels, viewport points from 0 to 1, both from the lower left.
class Camera : public Component {
 public:
  float size = 5;  // half the visible height, in world units

  /// Returns the enabled camera that was enabled last. Creates a default one if no camera is enabled.
  static Camera& Main();

  Vec2 WorldToViewport(Vec2 world) const;
  Vec2 ViewportToWorld(Vec2 viewport) const;
  Vec2 WorldToScreen(Vec2 world) const;
  Vec2 ScreenToWorld(Vec2 screen) const;
  /// Converts a point of the screen to the object's own units, relative to its pivot.
  Vec2 ScreenToObject(Vec2 screen, const SceneObject& object) const;

  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(Camera, Component, size)
};

}  // namespace Engine
