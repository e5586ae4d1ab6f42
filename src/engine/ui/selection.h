#pragma once
#include "engine/in_game.h"

namespace Engine {

class SceneObject;

/// A component whose object can be selected. A press selects the pressed object if it has such a component,
/// otherwise its nearest ancestor that has one.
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
