#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/using_engine.h"

namespace Engine {

/// Components are from 0 to 1.
struct Colour {
  float r = 1, g = 1, b = 1, a = 1;

  static constexpr Colour FromBytes(int r, int g, int b, int a = 255) {
    return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f};
  }
  /// Parses #RGB, #RGBA, #RRGGBB and #RRGGBBAA, with upper-case or lower-case digits. Returns nullopt if the
  /// text isn't a colour.
  static std::optional<Colour> FromHtml(std::string_view text);
  /// Like FromHtml(), but throws if the text isn't a colour.
  static Colour FromText(std::string_view text);

  constexpr Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  friend constexpr Colour operator*(Colour x, Colour y) {
    return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a};
  }
  friend bool operator==(Colour, Colour) = default;
};

constexpr Colour Mix(Colour from, Colour to, float fraction) {
  const auto mix = [fraction](float x, float y) { return x + (y - x) * fraction; };
  return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

inline constexpr Colour kWhite{}, kBlack{0, 0, 0, 1}, kTransparent{1, 1, 1, 0};
inline constexpr Colour kDarkViolet = Colour::FromBytes(0x12, 0x0B, 0x30);  // a very dark violet

}  // namespace Engine
