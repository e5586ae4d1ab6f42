#pragma once
#include "engine/component_type.h"
#include "engine/draw/graphic.h"
#include "engine/stage.h"
#include "engine/world.h"

// Shortcuts for scene objects and for what the interface shows.

namespace Viza::EngineExtensions {

// Nothing happens when the object, or the component on it, is absent or gone.
inline void SetActiveSafetly(const Ref<SceneObject>& object, bool active) {
  if (object) object->SetActive(active);
}
inline void SetActiveSafetly(const Ref<Component>& component, bool active) {
  if (component) component->Object().SetActive(active);
}

/// A component on a new object of the scene, which has the name of its class.
template <class T>
T& CreateInstance() {
  return World::Current().GetStage().ActiveScene().AddChild(ClassName<T>()).template Add<T>();
}

}  // namespace Viza::EngineExtensions

namespace Viza::InterfaceExtensions {

inline void SetAlpha(Graphic& graphic, float alpha) { graphic.colour.a = alpha; }

}  // namespace Viza::InterfaceExtensions
