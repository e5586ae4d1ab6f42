#pragma once
#include "engine/using_engine.h"

namespace Engine {

class SceneObject;

/// Makes its object selectable while CanBeSelected() returns true. A press selects the pressed object or, if
/// that isn't selectable, its nearest selectable ancestor.
struct ISelectable {
  virtual bool CanBeSelected() const = 0;

 protected:
  ~ISelectable() = default;
};

/// The selected object of the interface, or null. Each press sets it, before OnTouchDown() is called. Code
/// can set it, too.
struct Selection {
  static SceneObject* Current();
  static void Set(SceneObject* object);
};

}  // namespace Engine
