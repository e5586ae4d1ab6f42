#pragma once
#include <SDL_pixels.h>
#include <SDL_rect.h>

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/draw/bitmap.h"
#include "engine/geometry.h"

namespace Engine {

/// A picture, stored in the format of its render target.
struct Texture {
  Texture(int width, int height, bool isOpaque);
  virtual ~Texture() = default;
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;
  SDL_Rect FullRect() const { return {0, 0, width, height}; }

  const int width, height;
  const bool isOpaque;     // has no transparent pixels
  const std::uint64_t id;  // unique, unlike the address, which can be reused
};

/// Returns a pixel with its colours multiplied by its alpha, as render targets store them. Such colours avoid
/// dark edges when neighbouring pixels are interpolated.
inline std::uint32_t Premultiplied(std::uint32_t pixel) {
  const std::uint32_t alpha = pixel >> 24;
  std::uint32_t result = alpha << 24;
  for (int shift = 0; shift < 24; shift += 8) result |= ((pixel >> shift & 255) * alpha + 127) / 255 << shift;
  return result;
}

/// Upper left, upper right, lower left, lower right.
using Corners = std::array<Vec2, 4>;

/// One painting operation.
struct DrawCommand {
  enum class Kind { Picture, Rectangle, Triangles, GroupBegin, GroupEnd } kind;
  const Texture* texture = nullptr;
  SDL_Rect sourceRect{};
  Corners corners{};  // positions of the source's corners on the screen
  // The colour at each corner. The picture's colours are multiplied by it. Kinds other than Picture use only
  // the first colour.
  std::array<SDL_Color, 4> colours{};
  std::vector<Vec2> triangles{};  // three points each; filled with the picture or the colour
  bool isOpaque = false;          // opaque: hides everything below it
  /// Screen pixels per texture pixel; 0: calculated from source and corners. All pieces of a stretched panel
  /// have the same scale, so that their outlines match.
  float scale = 0;
};

/// The size of a picture and of its edges, in pixels. CreateStretched() scales each edge and the middle
/// separately.
struct SlicedSize {
  int width, height;
  int left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const SlicedSize&) const = default;
};

/// The surface that frames are painted on: the renderer of a graphics card, or pixels in memory.
class RenderTarget {
 public:
  virtual ~RenderTarget() = default;
  virtual SDL_Point Size() = 0;
  /// Whether the content remains until the next frame, so that only changes have to be painted.
  virtual bool KeepsLastFrame() const = 0;

  virtual std::unique_ptr<Texture> CreateTexture(Bitmap bitmap) = 0;
  virtual void UpdateTexture(Texture& texture, const SDL_Rect& part, const std::uint32_t* pixels) = 0;
  /// Returns a copy stretched from the sizes `from` to the sizes `to`. Null if this render target doesn't
  /// use stretched copies.
  virtual std::unique_ptr<Texture> CreateStretched(const Texture& /*texture*/, const SlicedSize& /*from*/,
                                                   const SlicedSize& /*to*/) {
    return nullptr;
  }
  /// Returns a copy rotated clockwise around its centre. Null if this render target doesn't use rotated
  /// copies.
  virtual std::unique_ptr<Texture> CreateRotated(const Texture& /*texture*/, float /*degrees*/) {
    return nullptr;
  }
  /// Paints only the part of the command within `visibleArea`.
  virtual void Paint(const DrawCommand& command, const SDL_Rect& visibleArea) = 0;
};

}  // namespace Engine
