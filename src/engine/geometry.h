#pragma once
#include <algorithm>
#include <cmath>
#include <string_view>

#include "engine/using_engine.h"

namespace Engine {

struct Vec2 {
  float x = 0, y = 0;
  static Vec2 FromText(std::string_view text);  // parses two numbers, such as "12 -40"
  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
  friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend bool operator==(Vec2, Vec2) = default;
  Vec2& operator+=(Vec2 other) { return *this = *this + other; }
  float Length() const { return std::sqrt(x * x + y * y); }
};

/// A rectangle, given by its size and by the corner with the smallest x and y.
struct Box {
  float x = 0, y = 0, width = 0, height = 0;
  friend bool operator==(Box, Box) = default;
  Vec2 Centre() const { return {x + width / 2, y + height / 2}; }
  bool Contains(Vec2 p) const { return p.x >= x && p.x <= x + width && p.y >= y && p.y <= y + height; }
};

/// Returns the common part of two boxes. Its width or height is 0 if they don't overlap.
inline Box Overlap(Box a, Box b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.0f, std::min(a.x + a.width, b.x + b.width) - x),
          std::max(0.0f, std::min(a.y + a.height, b.y + b.height) - y)};
}

/// An affine transformation of points, for example from an object's own units to those of its parent.
struct Affine {
  float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;  // (px, py) -> (a px + c py + x, b px + d py + y)

  static Affine Of(Vec2 position, float degrees, Vec2 scale) {
    const float angle = degrees * 0.017453293f, cos = std::cos(angle), sin = std::sin(angle);
    return {cos * scale.x, sin * scale.x, -sin * scale.y, cos * scale.y, position.x, position.y};
  }
  Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
  /// Applies `inner` first, then this.
  Affine operator*(const Affine& inner) const {
    const Vec2 at = *this * Vec2{inner.x, inner.y};
    return {a * inner.a + c * inner.b,
            b * inner.a + d * inner.b,
            a * inner.c + c * inner.d,
            b * inner.c + d * inner.d,
            at.x,
            at.y};
  }
  Affine Inverse() const {
    const float determinant = a * d - b * c;
    if (determinant == 0) return {0, 0, 0, 0, 0, 0};  // there is no inverse, for example if a scale is 0
    const float f = 1 / determinant;
    return {d * f, -b * f, -c * f, a * f, (c * y - d * x) * f, (b * x - a * y) * f};
  }
  float ScaleX() const { return std::sqrt(a * a + b * b); }
  float ScaleY() const { return std::sqrt(c * c + d * d); }
  float Degrees() const { return std::atan2(b, a) * 57.29578f; }
};

}  // namespace Engine
