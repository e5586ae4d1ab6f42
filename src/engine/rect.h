#pragma once
#include <string_view>

#include "engine/geometry.h"

namespace Engine {

/// The position and size of an interface object in its parent's rectangle, in canvas units.
///
/// The anchors are fractions of the parent's size: equal ones pin the object to a point, different ones
/// stretch it.
struct Rect {
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
  Vec2 pivot{0.5f, 0.5f};
  Vec2 position;   // of the pivot, relative to the anchors
  Vec2 sizeDelta;  // added to the size between the anchors

  Vec2 SizeIn(Vec2 parent) const { return parent * (anchorMax - anchorMin) + sizeDelta; }
  /// Sets the distances from the parent's edges, for directions in which the anchors stretch the object.
  void SetMargins(float left, float bottom, float right, float top) {
    sizeDelta = {-left - right, -bottom - top};
    position = Vec2{left, bottom} + sizeDelta * pivot;
  }
};

/// A position in a rectangle, as fractions of its size from the lower left corner. Templates write
/// "top-left", "centre" and so on.
struct Alignment {
  float x = 0.5f, y = 0.5f;
  static Alignment FromText(std::string_view words);
  friend bool operator==(Alignment, Alignment) = default;
};

/// Space kept free inside a rectangle. Templates give four numbers: left bottom right top.
struct Margins {
  float left = 0, bottom = 0, right = 0, top = 0;
  static Margins FromText(std::string_view numbers);
  friend bool operator==(Margins, Margins) = default;
};

}  // namespace Engine
