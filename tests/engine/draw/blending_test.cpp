#include "engine/draw/blending.h"

#include <gtest/gtest.h>

#include <random>
#include <vector>

namespace Engine {
namespace {

/// Returns the expected pixel. Each channel is blended on its own and rounded after each multiplication.
std::uint32_t BlendPixel(std::uint32_t below, std::uint32_t picture, std::uint32_t colour) {
  const auto part = [](std::uint32_t pixel, int shift) { return pixel >> shift & 255; };
  const auto times = [](std::uint32_t a, std::uint32_t b) { return (a * b * 2 + 255) / 510; };
  const std::uint32_t rest = 255 - times(part(picture, 24), part(colour, 24));
  std::uint32_t result = 0;
  for (int shift = 0; shift < 32; shift += 8)
    result |= (times(part(picture, shift), part(colour, shift)) + times(part(below, shift), rest)) << shift;
  return result;
}

/// Checks rows of different widths, and that the pixels beside them don't change.
TEST(Blending, IsExactToTheLastPixel) {
  constexpr int kPixelsPerRow = 40, kRows = 12;
  std::mt19937 random(7);
  std::vector<std::uint32_t> picture(kPixelsPerRow * kRows), below(picture.size());
  for (std::vector<std::uint32_t>* pixels : {&picture, &below}) {
    for (std::uint32_t& pixel : *pixels) {
      const std::uint32_t alpha = random() % 256;
      pixel =
          alpha << 24 | random() % (alpha + 1) << 16 | random() % (alpha + 1) << 8 | random() % (alpha + 1);
    }
  }
  for (const std::uint32_t colour : {0xFFFFFFFFu, 0x80808080u, 0xFF10FF80u, 0x40004020u}) {
    for (int width = 1; width <= 26; ++width) {
      std::vector<std::uint32_t> target = below, expected = below;
      Blend({&target[kPixelsPerRow + 3], kPixelsPerRow}, {&picture[5], kPixelsPerRow}, {width, kRows - 1},
            colour);
      for (int y = 0; y < kRows - 1; ++y) {
        for (int x = 0; x < width; ++x) {
          std::uint32_t& pixel = expected[(y + 1) * kPixelsPerRow + 3 + x];
          pixel = BlendPixel(pixel, picture[y * kPixelsPerRow + 5 + x], colour);
        }
      }
      ASSERT_EQ(target, expected) << std::hex << colour << std::dec << ", " << width << " pixels wide";
    }
  }
}

}  // namespace
}  // namespace Engine
