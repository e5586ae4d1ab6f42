#pragma once
#include <cmath>

#include "engine/draw/colour.h"

namespace Viza {

/// Returns a colour that changes with the angle, and repeats after a full turn of 2π.
inline Colour RainbowColour(double angle) {
  const auto part = [angle](float shift) {
    return 0.62f + 0.38f * static_cast<float>(std::sin(angle + shift));
  };
  return {part(0), part(2.1f), part(4.2f)};
}

}  // namespace Viza
