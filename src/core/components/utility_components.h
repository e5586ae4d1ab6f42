#pragma once
#include <vector>

#include "core/objects/object_pool.h"
#include "engine/draw/sprite_renderer.h"

namespace Viza {

/// Gives many sprites one colour, which can be animated. The sprites get their own colours back when this
/// component is disabled.
class AllSpriteRenderers : public Component {
 public:
  Colour color;
  void OnEnabled() override;
  void OnAnimate() override;
  void OnDisabled() override;

 private:
  std::vector<Ref<SpriteRenderer>> spriteRenderers;
  std::vector<Colour> m_originalColours;
  COMPONENT(AllSpriteRenderers, Component, color, spriteRenderers)
};

/// Sets its object's scale to the object's height divided by `contentHeight`, but keeps it between `minScale`
/// and `maxScale`.
class ParentScaler : public Component {
 public:
  float contentHeight = 1, minScale = 0, maxScale = 1;
  void OnFrame() override;

 private:
  float m_fittedHeight = -1;
  COMPONENT(ParentScaler, Component, contentHeight, minScale, maxScale)
};

/// Lets an animation remove its object: <Call at="leave" operation="Remove"/>.
class RemoveOnExit : public Component {
 public:
  void Remove() { ReturnOrDestroy(Object()); }
  COMPONENT(RemoveOnExit, Component, Remove)
};

class SetFps : public Component {
 public:
  int fps = 60;
  void OnStarted() override;
  COMPONENT(SetFps, Component, fps)
};

}  // namespace Viza
