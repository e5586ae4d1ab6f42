#pragma once
#include "engine/in_game.h"

namespace Engine {

class SceneObject;

/// What a press selects: it, or the nearest above it.
struct ISelectable {
  virtual bool CanBeSelected() const = 0;

 protected:
  ~ISelectable() = default;
};

/// The one selected object of the interface, or none. Every press renews it, before anything hears of the
/// press; code may set it too.
struct Selection {
  static SceneObject* Current();
  static void Set(SceneObject* object);
};

}  // namespace Engine
