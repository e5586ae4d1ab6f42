#pragma once
#include "engine/component_type.h"
#include "engine/draw/graphic.h"
#include "engine/stage.h"
#include "engine/world.h"

namespace Viza::EngineExtensions {

// These do nothing if the object or component is null or destroyed.
inline void SetActiveSafetly(const Ref<SceneObject>& object, bool active) {
  if (object) object->SetActive(active);
}
inline void SetActiveSafetly(const Ref<Component>& component, bool active) {
  if (component) component->Object().SetActive(active);
}

/// Adds an object with this component to the active scene. The object is named after the class.
template <class T>
T& CreateInstance() {
  return World::Current().GetStage().ActiveScene().AddChild(ClassName<T>()).template Add<T>();
}

/// Whether `part` is `whole` or one of its descendants.
inline bool IsWithin(const SceneObject* part, const SceneObject& whole) {
  while (part && part != &whole) part = part->Parent();
  return part;
}

inline bool Differ(float a, float b) { return a * 100 != b * 100; }

inline Colour ComplementaryColor(Colour colour) {
  return {1 - colour.r, 1 - colour.g, 1 - colour.b, colour.a};
}

}  // namespace Viza::EngineExtensions

namespace Viza::InterfaceExtensions {

inline void SetAlpha(Graphic& graphic, float alpha) { graphic.colour.a = alpha; }

}  // namespace Viza::InterfaceExtensions

/// These functions set the distance of a rectangle's edge from its anchor, measured inwards. The opposite
/// edge doesn't move.
namespace Viza::InterfaceRectExtensions {

inline void SetLeft(Rect& rect, float distance) {
  const float right = rect.position.x + rect.sizeDelta.x * (1 - rect.pivot.x);
  rect.sizeDelta.x = right - distance;
  rect.position.x = distance + rect.sizeDelta.x * rect.pivot.x;
}
inline void SetRight(Rect& rect, float distance) {
  const float left = rect.position.x - rect.sizeDelta.x * rect.pivot.x;
  rect.sizeDelta.x = -distance - left;
  rect.position.x = left + rect.sizeDelta.x * rect.pivot.x;
}

}  // namespace Viza::InterfaceRectExtensions
