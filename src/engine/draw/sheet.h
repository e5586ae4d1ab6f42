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

/// A picture as the sheet that made it keeps it.
struct Texture {
  Texture(int width, int height, bool isOpaque);
  virtual ~Texture() = default;
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;
  SDL_Rect Whole() const { return {0, 0, width, height}; }

  const int width, height;
  const bool isOpaque;         // nothing shows through it
  const std::uint64_t number;  // tells it from all before it: addresses return
};

/// Colours times their alpha, as sheets keep them: mixed with their neighbours they get no dark rims.
inline std::uint32_t Multiplied(std::uint32_t pixel) {
  const std::uint32_t alpha = pixel >> 24;
  std::uint32_t result = alpha << 24;
  for (int shift = 0; shift < 24; shift += 8) result |= ((pixel >> shift & 255) * alpha + 127) / 255 << shift;
  return result;
}

/// Upper left, upper right, lower left, lower right.
using Corners = std::array<Vec2, 4>;

/// One thing that is painted.
struct Stroke {
  enum class Kind { Picture, Rectangle, Triangles, GroupBegin, GroupEnd } kind;
  const Texture* texture = nullptr;
  SDL_Rect source{};
  Corners corners{};                   // where those of the source lie on the screen
  std::array<SDL_Color, 4> colours{};  // they multiply the picture's own; all but Picture have one
  std::vector<Vec2> triangles{};       // three points each: what shows of the picture, or of the colour
  bool isSolid = false;                // nothing shows through it
  /// Screen pixels per texture pixel; 0: calculated from source and corners. All pieces of a stretched panel
  /// share one, so that their outlines match.
  float scale = 0;
};

/// Sizes in pixels; the edges keep theirs while the middle is stretched.
struct SlicedSize {
  int width, height;
  int left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const SlicedSize&) const = default;
};

/// What frames are painted on: the renderer of a graphics card, or pixels in memory.
class Sheet {
 public:
  virtual ~Sheet() = default;
  virtual SDL_Point Size() = 0;
  /// What was painted stays, so that only changes need to be.
  virtual bool Stays() const = 0;

  virtual std::unique_ptr<Texture> Make(Bitmap bitmap) = 0;
  virtual void Change(Texture& texture, const SDL_Rect& part, const std::uint32_t* pixels) = 0;
  /// A stretched copy; none where it would not be faster or look better. `from` are sizes in the picture.
  virtual std::unique_ptr<Texture> Stretch(const Texture& /*texture*/, const SlicedSize& /*from*/,
                                           const SlicedSize& /*to*/) {
    return nullptr;
  }
  /// The same, turned clockwise around its middle.
  virtual std::unique_ptr<Texture> Turn(const Texture& /*texture*/, float /*degrees*/) { return nullptr; }
  /// Only the part that is seen.
  virtual void Paint(const Stroke& stroke, const SDL_Rect& seen) = 0;
};

}  // namespace Engine
