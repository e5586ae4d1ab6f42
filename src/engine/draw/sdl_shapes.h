#pragma once
#include <SDL.h>

#include <algorithm>
#include <cstdint>

#include "engine/draw/colour.h"

// What pictures and texts need alike of SDL.

namespace Engine {

inline Uint8 ToByte(float part) { return static_cast<Uint8>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }
inline SDL_Color ToSdl(Colour colour, float alpha = 1) {
  return {ToByte(colour.r), ToByte(colour.g), ToByte(colour.b), ToByte(colour.a * alpha)};
}

/// Of four corners, row by row.
inline constexpr int kTwoTriangles[] = {0, 1, 2, 1, 3, 2};

/// It draws with the processor.
inline bool IsSoftware(SDL_Renderer* renderer) {
  SDL_RendererInfo info{};
  return SDL_GetRendererInfo(renderer, &info) == 0 && info.flags & SDL_RENDERER_SOFTWARE;
}

/// Tells a texture from all before it: addresses return. Odd when nothing shows through it.
inline void Number(SDL_Texture* texture, bool isOpaque) {
  static std::uintptr_t last = 0;
  last += 2;
  SDL_SetTextureUserData(texture, reinterpret_cast<void*>(last + (isOpaque ? 1 : 0)));
}
inline std::uintptr_t NumberOf(SDL_Texture* texture) {
  return texture ? reinterpret_cast<std::uintptr_t>(SDL_GetTextureUserData(texture)) : 0;
}
inline bool IsOpaque(SDL_Texture* texture) { return NumberOf(texture) % 2 == 1; }

}  // namespace Engine
