#include "engine/draw/turning.h"

#include <algorithm>
#include <cstring>

#ifdef __SSE2__
#include <emmintrin.h>
#endif

namespace Engine {
namespace {

constexpr int kWhole = 128;  // of a weight

int Weight(std::int32_t place) { return place >> 9 & (kWhole - 1); }

/// The mean of two pixels and the two below them.
#ifdef __SSE2__
inline std::uint32_t Mean(const std::uint32_t* above, const std::uint32_t* below, int x, int y) {
  const __m128i zero = _mm_setzero_si128();
  const auto load = [&](const std::uint32_t* two) {
    return _mm_unpacklo_epi8(_mm_loadl_epi64(reinterpret_cast<const __m128i*>(two)), zero);
  };
  const __m128i rows =
      _mm_add_epi16(_mm_mullo_epi16(load(above), _mm_set1_epi16(static_cast<short>(kWhole - y))),
                    _mm_mullo_epi16(load(below), _mm_set1_epi16(static_cast<short>(y))));
  const __m128i columns = _mm_unpacklo_epi16(rows, _mm_unpackhi_epi64(rows, rows));
  const __m128i parts = _mm_srli_epi32(_mm_madd_epi16(columns, _mm_set1_epi32(x << 16 | (kWhole - x))), 14);
  const __m128i words = _mm_packs_epi32(parts, parts);
  return static_cast<std::uint32_t>(_mm_cvtsi128_si32(_mm_packus_epi16(words, words)));
}
#else
inline std::uint32_t Mean(const std::uint32_t* above, const std::uint32_t* below, int x, int y) {
  std::uint32_t mean = 0;
  for (int part = 0; part < 32; part += 8) {
    const auto of = [=](std::uint32_t pixel) { return static_cast<int>(pixel >> part & 0xFF); };
    const int left = of(above[0]) * (kWhole - y) + of(below[0]) * y,
              right = of(above[1]) * (kWhole - y) + of(below[1]) * y;
    mean |= static_cast<std::uint32_t>((left * (kWhole - x) + right * x) >> 14) << part;
  }
  return mean;
}
#endif

/// Where one of the four may lie beyond the picture.
std::uint32_t MeanAtEdge(const Turned& turned, std::int32_t x, std::int32_t y) {
  const int column = x >> 16, row = y >> 16;
  const auto pixel = [&](int atX, int atY) -> std::uint32_t {
    if (atX < 0 || atY < 0 || atX >= turned.size.x || atY >= turned.size.y) return 0;
    return turned.picture.first[atY * turned.picture.perRow + atX] | (turned.isOpaque ? 0xFF000000 : 0);
  };
  const std::uint32_t above[2] = {pixel(column, row), pixel(column + 1, row)},
                      below[2] = {pixel(column, row + 1), pixel(column + 1, row + 1)};
  return Mean(above, below, Weight(x), Weight(y));
}

/// Of `count` steps from `at` on, those that stay in [low, high).
void Narrow(std::int64_t at, std::int64_t step, std::int64_t low, std::int64_t high, int& first, int& end) {
  if (step == 0) {
    if (at < low || at >= high) end = first;
    return;
  }
  const auto up = [](std::int64_t a, std::int64_t b) { return a > 0 ? (a + b - 1) / b : -(-a / b); };
  std::int64_t from, to;
  if (step > 0) {
    from = up(low - at, step);
    to = up(high - at, step);
  } else {
    from = up(at - high + 1, -step);
    to = up(at - low + 1, -step);
  }
  first = static_cast<int>(std::clamp<std::int64_t>(from, first, end));
  end = static_cast<int>(std::clamp<std::int64_t>(to, first, end));
}

}  // namespace

void TurnRow(std::uint32_t* target, int width, const Turned& turned, std::int32_t x, std::int32_t y) {
  const auto [picture, size, isOpaque, right, down] = turned;
  const auto at = [&](int i) { return std::pair{x + i * right, y + i * down}; };
  // Some of the picture, and then all four pixels, lie there.
  int first = 0, end = width;
  Narrow(x, right, -65536, std::int64_t{size.x} << 16, first, end);
  Narrow(y, down, -65536, std::int64_t{size.y} << 16, first, end);
  int inside = first, insideEnd = end;
  Narrow(x, right, 0, std::int64_t{size.x - 1} << 16, inside, insideEnd);
  Narrow(y, down, 0, std::int64_t{size.y - 1} << 16, inside, insideEnd);

  std::fill(target, target + first, 0);
  std::fill(target + end, target + width, 0);
  const auto edge = [&](int from, int to) {
    for (int i = from; i < to; ++i) {
      const auto [atX, atY] = at(i);
      target[i] = MeanAtEdge(turned, atX, atY);
    }
  };
  edge(first, inside);
  edge(insideEnd, end);
  const std::uint32_t alpha = isOpaque ? 0xFF000000 : 0;
  auto [atX, atY] = at(inside);
  for (int i = inside; i < insideEnd; ++i, atX += right, atY += down) {
    const std::uint32_t* above = picture.first + (atY >> 16) * picture.perRow + (atX >> 16);
    target[i] = Mean(above, above + picture.perRow, Weight(atX), Weight(atY)) | alpha;
  }
}

}  // namespace Engine
