#pragma once
#include <vector>

#include "engine/geometry.h"

namespace Engine {

class SceneObject;

/// A finger or the mouse on its way, as told to the calls below. Places are pixels from the lower left.
struct PointerEvent {
  static constexpr int kMouse = -1;
  int pointer = kMouse;  // or the touch's index
  Vec2 pressPosition, position;
  Vec2 delta;                       // since the frame before
  std::vector<SceneObject*> under;  // everything at `position`, front-most first
  bool dragging = false;
  bool usesDragThreshold = true;  // false: the slightest movement drags
};

// What a component implements to hear of touches. Each call goes to the front-most object, or to the nearest
// above it that has a component for it.

struct ITouchDown {
  virtual void OnTouchDown(PointerEvent& event) = 0;

 protected:
  ~ITouchDown() = default;
};
/// Goes to what was pressed, wherever the pointer is. A drag that belongs to another object ends the press.
struct ITouchUp {
  virtual void OnTouchUp(PointerEvent& event) = 0;

 protected:
  ~ITouchUp() = default;
};
/// Pressed and released on the same thing, without a drag.
struct ITapped {
  virtual void OnTapped(PointerEvent& event) = 0;

 protected:
  ~ITapped() = default;
};
/// The pointer came over the object, or left it. A finger enters at its press and leaves at its release.
struct IHovered {
  virtual void OnTouchEnter(PointerEvent&) {}
  virtual void OnTouchExit(PointerEvent&) {}

 protected:
  ~IHovered() = default;
};
/// Gets the drags that begin on it or on what it holds, and their moves wherever the pointer goes. Of several
/// around each other the innermost that wants a drag has it: a row, its list, the page with the list.
struct IDraggable {
  virtual void OnDragPossible(PointerEvent&) {}  // at the press, before any movement: each of them hears it
  virtual bool WantsDrag(const PointerEvent&) const { return true; }
  virtual void OnDragBegin(PointerEvent&) {}
  virtual void OnDragMove(PointerEvent& event) = 0;
  virtual void OnDragEnd(PointerEvent&) {}

 protected:
  ~IDraggable() = default;
};

/// The mouse wheel turned over it, by this many notches; up is positive.
struct IWheelTurned {
  virtual void OnWheelTurned(float notches) = 0;

 protected:
  ~IWheelTurned() = default;
};

/// What takes touches at a point of the window, front-most first.
std::vector<SceneObject*> ObjectsUnder(Vec2 screen);

/// Makes the calls that follow from this frame's input.
void DispatchPointers();

}  // namespace Engine
