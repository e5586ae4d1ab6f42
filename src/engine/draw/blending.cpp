#include "engine/draw/blending.h"

#include <cstring>

#define INLINED __attribute__((always_inline))

namespace Engine {
namespace {

constexpr int kPixelsAtOnce = 8;
using Pixels = std::uint32_t __attribute__((vector_size(kPixelsAtOnce * 4)));
using Bytes = std::uint8_t __attribute__((vector_size(kPixelsAtOnce * 4)));
/// Two of the four channels of each pixel. Each has 16 bits, so that products fit.
using ChannelPairs = std::uint16_t __attribute__((vector_size(kPixelsAtOnce * 4)));

/// Multiplies by `factor` / 255.
INLINED inline void Multiply(ChannelPairs& parts, const ChannelPairs& factor) {
  parts = parts * factor + 128;
  parts = (parts + (parts >> 8)) >> 8;
}

struct TintFactors {
  ChannelPairs even, odd;
};
INLINED inline void Multiply(Pixels& pixels, const TintFactors& factors) {
  auto even = reinterpret_cast<ChannelPairs>(pixels & 0xFF00FF),
       odd = reinterpret_cast<ChannelPairs>(pixels >> 8 & 0xFF00FF);
  Multiply(even, factors.even);
  Multiply(odd, factors.odd);
  pixels = reinterpret_cast<Pixels>(even) | reinterpret_cast<Pixels>(odd) << 8;
}

INLINED inline void BlendOver(Pixels& pixels, const Pixels& above) {
  const Pixels alpha = above >> 24;
  const ChannelPairs rest = 255 - reinterpret_cast<ChannelPairs>(alpha | alpha << 16);
  Multiply(pixels, {rest, rest});
  const Bytes sum = reinterpret_cast<Bytes>(pixels) + reinterpret_cast<Bytes>(above);
  const auto hasOverflowed = sum < reinterpret_cast<Bytes>(above);  // 255 for each byte that has, otherwise 0
  pixels = reinterpret_cast<Pixels>(sum) | reinterpret_cast<Pixels>(hasOverflowed);
}

INLINED inline void BlendRow(std::uint32_t* target, const std::uint32_t* picture, int width,
                             const auto& blend) {
  if (width < kPixelsAtOnce) {
    for (int x = 0; x < width; ++x) {
      Pixels pixel{target[x]};
      blend(pixel, Pixels{picture[x]});
      target[x] = pixel[0];
    }
    return;
  }
  const auto blendAt = [&](int x, Pixels& pixels) INLINED {
    Pixels above;
    std::memcpy(&above, picture + x, sizeof above);
    std::memcpy(&pixels, target + x, sizeof pixels);
    blend(pixels, above);
  };
  // The last block can overlap the one before it. So it is blended before any pixel is stored, and stored at
  // the end.
  const int end = width - kPixelsAtOnce;
  Pixels last, pixels;
  blendAt(end, last);
  for (int x = 0; x < end; x += kPixelsAtOnce) {
    blendAt(x, pixels);
    std::memcpy(target + x, &pixels, sizeof pixels);
  }
  std::memcpy(target + end, &last, sizeof last);
}

struct BlendTask {
  PixelRows<std::uint32_t> target;
  PixelRows<const std::uint32_t> picture;
  SDL_Point size;
  std::uint32_t colour;
};
INLINED inline void BlendRows(const BlendTask& task) {
  const auto [target, picture, size, colour] = task;
  const Pixels tint = Pixels{} + colour;
  const TintFactors tintFactors{reinterpret_cast<ChannelPairs>(tint & 0xFF00FF),
                                reinterpret_cast<ChannelPairs>(tint >> 8 & 0xFF00FF)};
  const auto blend = [&](Pixels& pixels, const Pixels& above) INLINED {
    Pixels tinted = above;
    if (colour != 0xFFFFFFFF) Multiply(tinted, tintFactors);
    BlendOver(pixels, tinted);
  };
  // Rows to prefetch, because most pictures aren't in the processor's cache.
  constexpr int kPrefetchedRows = 8;
  for (int y = -kPrefetchedRows; y < size.y; ++y) {
    if (y + kPrefetchedRows < size.y)
      for (int x = 0; x < size.x; x += 16)
        __builtin_prefetch(picture.first + (y + kPrefetchedRows) * picture.stride + x);
    if (y >= 0) BlendRow(target.first + y * target.stride, picture.first + y * picture.stride, size.x, blend);
  }
}

void BlendPortable(const BlendTask& task) { BlendRows(task); }

// With AVX2, one instruction processes eight pixels instead of four.
#ifdef __x86_64__
__attribute__((target("avx2"))) void BlendAvx2(const BlendTask& task) { BlendRows(task); }
const auto s_blend = __builtin_cpu_supports("avx2") ? BlendAvx2 : BlendPortable;
#else
const auto s_blend = BlendPortable;
#endif

}  // namespace

void Blend(PixelRows<std::uint32_t> target, PixelRows<const std::uint32_t> picture, SDL_Point size,
           std::uint32_t colour) {
  s_blend({target, picture, size, colour});
}

}  // namespace Engine
