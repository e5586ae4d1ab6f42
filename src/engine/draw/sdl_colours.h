#pragma once
#include <SDL_pixels.h>

#include <algorithm>

#include "engine/draw/colour.h"

namespace Engine {

inline Uint8 ToByte(float part) { return static_cast<Uint8>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }
inline SDL_Color ToSdl(Colour colour, float alpha = 1) {
  return {ToByte(colour.r), ToByte(colour.g), ToByte(colour.b), ToByte(colour.a * alpha)};
}

}  // namespace Engine
