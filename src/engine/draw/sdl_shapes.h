#pragma once
#include <SDL.h>

#include <algorithm>
#include <span>

#include "engine/draw/colour.h"

// What pictures and texts need alike of SDL.

namespace Engine {

inline Uint8 ToByte(float part) { return static_cast<Uint8>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }
inline SDL_Color ToSdl(Colour colour, float alpha = 1) {
  return {ToByte(colour.r), ToByte(colour.g), ToByte(colour.b), ToByte(colour.a * alpha)};
}

/// Of four corners, row by row.
inline constexpr int kTwoTriangles[] = {0, 1, 2, 1, 3, 2};

/// Three corners each, by their index. The corners bring their colours; without a texture these are all.
inline void DrawTriangles(SDL_Renderer* renderer, SDL_Texture* texture, std::span<const SDL_Vertex> corners,
                          std::span<const int> triangles) {
  if (texture) {
    SDL_SetTextureColorMod(texture, 255, 255, 255);
    SDL_SetTextureAlphaMod(texture, 255);
  }
  SDL_RenderGeometry(renderer, texture, corners.data(), static_cast<int>(corners.size()), triangles.data(),
                     static_cast<int>(triangles.size()));
}

}  // namespace Engine
