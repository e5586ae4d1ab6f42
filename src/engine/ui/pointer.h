#pragma once
#include <vector>

#include "engine/geometry.h"

namespace Engine {

class SceneObject;

/// A finger or the mouse, as passed to the calls below. Positions are pixels from the lower left.
struct PointerEvent {
  static constexpr int kMouse = -1;
  int pointer = kMouse;  // kMouse, or the touch's index
  Vec2 pressPosition, position;
  Vec2 delta;                              // since the previous frame
  std::vector<SceneObject*> touchTargets;  // objects that receive touches at `position`, front-most first
  bool isDragging = false;
  bool usesDragThreshold = true;  // false: the slightest movement begins a drag
};

// Interfaces for components that handle touches. Normally, the front-most object receives the call. If it has
// no component with the interface, the nearest parent that has one receives it.

struct ITouchDown {
  virtual void OnTouchDown(PointerEvent& event) = 0;

 protected:
  ~ITouchDown() = default;
};
/// Called once for the pressed object: when the pointer is released anywhere, or begins to drag another
/// object.
struct ITouchUp {
  virtual void OnTouchUp(PointerEvent& event) = 0;

 protected:
  ~ITouchUp() = default;
};
/// The pointer was pressed and released on the same object, without a drag.
struct ITapped {
  virtual void OnTapped(PointerEvent& event) = 0;

 protected:
  ~ITapped() = default;
};
/// The pointer has entered or left the object. Pressing a finger on the object also counts as entering, and
/// lifting it as leaving.
struct IHovered {
  virtual void OnTouchEnter(PointerEvent&) {}
  virtual void OnTouchExit(PointerEvent&) {}

 protected:
  ~IHovered() = default;
};
/// Receives drags that begin on this object or inside it, wherever the pointer moves afterwards. If several
/// nested objects can be dragged, the innermost one that wants the drag gets it.
struct IDraggable {
  // Called when the object or something inside it is pressed, before any movement.
  virtual void OnDragPossible(PointerEvent&) {}
  virtual bool WantsDrag(const PointerEvent&) const { return true; }
  virtual void OnDragBegin(PointerEvent&) {}
  virtual void OnDragMove(PointerEvent& event) = 0;
  virtual void OnDragEnd(PointerEvent&) {}

 protected:
  ~IDraggable() = default;
};

/// Called when the mouse wheel is turned over the object. `notches` is positive upwards.
struct IWheelTurned {
  virtual void OnWheelTurned(float notches) = 0;

 protected:
  ~IWheelTurned() = default;
};

/// Returns the objects that receive touches at a point of the window, front-most first.
std::vector<SceneObject*> FindTouchTargets(Vec2 screen);

/// Calls the interfaces above for this frame's touches and mouse input.
void DispatchPointers();

}  // namespace Engine
