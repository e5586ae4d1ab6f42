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

/// Pictures are far smaller than 32768 pixels, so that a place in one has room in 32 bits.
struct Place {
  std::int32_t x, y;
};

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

/// Behind the last pixel it may find no room.
std::int32_t Sum(std::int32_t a, std::int32_t b) {
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) + static_cast<std::uint32_t>(b));
}

/// Where one of the four may lie beyond the picture.
std::uint32_t MeanAtEdge(const Turned& turned, Place at) {
  const int column = at.x >> 16, row = at.y >> 16;
  const auto pixel = [&](int atX, int atY) -> std::uint32_t {
    if (atX < 0 || atY < 0 || atX >= turned.size.x || atY >= turned.size.y) return 0;
    return turned.picture.first[atY * turned.picture.perRow + atX] | (turned.isOpaque ? 0xFF000000 : 0);
  };
  const std::uint32_t above[2] = {pixel(column, row), pixel(column + 1, row)},
                      below[2] = {pixel(column, row + 1), pixel(column + 1, row + 1)};
  return Mean(above, below, Weight(at.x), Weight(at.y));
}

/// Of these steps from `at` on, those that stay in [low, high).
PixelRun Within(std::int64_t at, std::int64_t step, std::int64_t low, std::int64_t high, PixelRun run) {
  if (step == 0) return at >= low && at < high ? run : PixelRun{run.first, run.first};
  const auto up = [](std::int64_t a, std::int64_t b) { return a > 0 ? (a + b - 1) / b : -(-a / b); };
  const std::int64_t from = step > 0 ? up(low - at, step) : up(at - high + 1, -step),
                     to = step > 0 ? up(high - at, step) : up(at - low + 1, -step);
  run.first = static_cast<int>(std::clamp<std::int64_t>(from, run.first, run.end));
  run.end = static_cast<int>(std::clamp<std::int64_t>(to, run.first, run.end));
  return run;
}

}  // namespace

PixelRun TurnRow(std::uint32_t* target, int width, const Turned& turned, std::int64_t x, std::int64_t y) {
  const auto [picture, size, isOpaque, right, down] = turned;
  const auto at = [&](int i) -> Place {
    return {static_cast<std::int32_t>(x + std::int64_t{i} * right),
            static_cast<std::int32_t>(y + std::int64_t{i} * down)};
  };
  const auto within = [&](std::int64_t low, SDL_Point high, PixelRun run) {
    run = Within(x, right, low, std::int64_t{high.x} * 65536, run);
    return Within(y, down, low, std::int64_t{high.y} * 65536, run);
  };
  // Where some of four neighbours belong to the picture, and where all of them do
  const PixelRun some = within(-65536, size, {0, width}), all = within(0, {size.x - 1, size.y - 1}, some);

  for (int i = some.first; i < all.first; ++i) target[i] = MeanAtEdge(turned, at(i));
  const std::uint32_t alpha = isOpaque ? 0xFF000000 : 0;
  Place now = at(all.first);
  for (int i = all.first; i < all.end; ++i) {
    const std::uint32_t* above = picture.first + (now.y >> 16) * picture.perRow + (now.x >> 16);
    target[i] = Mean(above, above + picture.perRow, Weight(now.x), Weight(now.y)) | alpha;
    now = {Sum(now.x, right), Sum(now.y, down)};
  }
  for (int i = all.end; i < some.end; ++i) target[i] = MeanAtEdge(turned, at(i));
  return some;
}

}  // namespace Engine
