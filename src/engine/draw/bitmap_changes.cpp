#include "engine/draw/bitmap_changes.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace Engine {

namespace {

/// The mean of pixels, each as heavy as it is opaque.
class Mean {
 public:
  void Add(std::uint32_t pixel, float weight) {
    const float alpha = weight * static_cast<float>(pixel >> 24);
    m_alphas += alpha;
    for (int c = 0; c < 3; ++c) m_colours[c] += alpha * static_cast<float>(pixel >> (8 * c) & 255);
  }
  std::uint32_t Over(float weights) const {
    if (m_alphas <= 0) return 0;
    const auto rounded = [](float value) { return static_cast<std::uint32_t>(value + 0.5f); };
    std::uint32_t pixel = rounded(m_alphas / weights) << 24;
    for (int c = 0; c < 3; ++c) pixel |= rounded(m_colours[c] / m_alphas) << (8 * c);
    return pixel;
  }

 private:
  float m_alphas = 0, m_colours[3] = {};
};

std::uint32_t PixelOf(const Bitmap& bitmap, int x, int y) {
  return bitmap.pixels[static_cast<std::size_t>(y * bitmap.width + x)];
}

/// The pixels of a stretched row or column from which each new one is made, and how much of them.
struct Reach {
  float begin, end;
  int first, last;  // the pixels that it touches
  Reach(int pixel, int pixels, int offset, int sources) {
    const float step = static_cast<float>(sources) / static_cast<float>(pixels);
    const float centre = (static_cast<float>(pixel) + 0.5f) * step, width = std::max(step, 1.0f);
    begin = static_cast<float>(offset) + std::max(centre - width / 2, 0.0f);
    end = static_cast<float>(offset) + std::min(centre + width / 2, static_cast<float>(sources));
    first = static_cast<int>(begin);
    last = static_cast<int>(std::ceil(end)) - 1;
  }
  float Of(int source) const {
    return std::min(end, static_cast<float>(source + 1)) - std::max(begin, static_cast<float>(source));
  }
};

}  // namespace

void Stretch(const Bitmap& from, const SDL_Rect& source, Bitmap& to, const SDL_Rect& target) {
  std::vector<Reach> columns;
  for (int column = 0; column < target.w; ++column)
    columns.emplace_back(column, target.w, source.x, source.w);
  for (int row = 0; row < target.h; ++row) {
    const Reach down(row, target.h, source.y, source.h);
    auto pixel = to.pixels.begin() + (target.y + row) * to.width + target.x;
    for (const Reach& across : columns) {
      Mean mean;
      for (int y = down.first; y <= down.last; ++y) {
        const float height = down.Of(y);
        for (int x = across.first; x <= across.last; ++x)
          mean.Add(PixelOf(from, x, y), across.Of(x) * height);
      }
      *pixel++ = mean.Over((across.end - across.begin) * (down.end - down.begin));
    }
  }
}

Bitmap Turn(const Bitmap& from, float degrees) {
  const float angle = degrees * 0.017453293f, cos = std::cos(angle), sin = std::sin(angle);
  const auto width = static_cast<float>(from.width), height = static_cast<float>(from.height);
  const auto room = [](float a, float b) { return static_cast<int>(std::ceil(std::abs(a) + std::abs(b))); };
  Bitmap to{room(width * cos, height * sin), room(width * sin, height * cos), {}};
  for (int i = 0; i < to.width * to.height; ++i) {
    const float x = static_cast<float>(i % to.width) + 0.5f - static_cast<float>(to.width) / 2,
                y = static_cast<float>(i / to.width) + 0.5f - static_cast<float>(to.height) / 2;
    const float u = x * cos + y * sin + width / 2 - 0.5f, v = y * cos - x * sin + height / 2 - 0.5f;
    const float left = std::floor(u), top = std::floor(v);
    Mean mean;
    for (int corner = 0; corner < 4; ++corner) {
      const int column = static_cast<int>(left) + corner % 2, row = static_cast<int>(top) + corner / 2;
      if (column < 0 || row < 0 || column >= from.width || row >= from.height) continue;
      mean.Add(PixelOf(from, column, row),
               (1 - std::abs(u - static_cast<float>(column))) * (1 - std::abs(v - static_cast<float>(row))));
    }
    to.pixels.push_back(mean.Over(1));
  }
  return to;
}

void Tint(Bitmap& bitmap, Colour colour) {
  const float parts[] = {colour.b, colour.g, colour.r};
  for (std::uint32_t& pixel : bitmap.pixels) {
    auto tinted = static_cast<std::uint32_t>(static_cast<float>(pixel >> 24) * colour.a + 0.5f) << 24;
    for (int c = 0; c < 3; ++c)
      tinted |= static_cast<std::uint32_t>(static_cast<float>(pixel >> (8 * c) & 255) * parts[c] + 0.5f)
                << (8 * c);
    pixel = tinted;
  }
}

}  // namespace Engine
