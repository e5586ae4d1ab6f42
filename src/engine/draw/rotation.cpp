#include "engine/draw/rotation.h"

#include <algorithm>
#include <cstring>

#ifdef __x86_64__
#include <immintrin.h>
#endif

namespace Engine {
namespace {

constexpr int kWeightSum = 128;  // the weights of two neighbours add up to this

int WeightAt(std::int32_t position) { return position >> 9 & (kWeightSum - 1); }

/// A position in a picture, in 65536ths of a pixel. 32 bits are enough, because pictures are much less than
/// 32768 pixels wide and high.
struct PicturePosition {
  std::int32_t x, y;
};

/// Returns the weighted mean of two neighbouring pixels and the two below them.
#ifdef __x86_64__
inline std::uint32_t WeightedMean(const std::uint32_t* above, const std::uint32_t* below, int x, int y) {
  const __m128i zero = _mm_setzero_si128();
  const auto load = [&](const std::uint32_t* two) {
    return _mm_unpacklo_epi8(_mm_loadl_epi64(reinterpret_cast<const __m128i*>(two)), zero);
  };
  const __m128i rows =
      _mm_add_epi16(_mm_mullo_epi16(load(above), _mm_set1_epi16(static_cast<short>(kWeightSum - y))),
                    _mm_mullo_epi16(load(below), _mm_set1_epi16(static_cast<short>(y))));
  const __m128i columns = _mm_unpacklo_epi16(rows, _mm_unpackhi_epi64(rows, rows));
  const __m128i parts =
      _mm_srli_epi32(_mm_madd_epi16(columns, _mm_set1_epi32(x << 16 | (kWeightSum - x))), 14);
  const __m128i words = _mm_packs_epi32(parts, parts);
  return static_cast<std::uint32_t>(_mm_cvtsi128_si32(_mm_packus_epi16(words, words)));
}
#else
inline std::uint32_t WeightedMean(const std::uint32_t* above, const std::uint32_t* below, int x, int y) {
  std::uint32_t mean = 0;
  for (int part = 0; part < 32; part += 8) {
    const auto of = [=](std::uint32_t pixel) { return static_cast<int>(pixel >> part & 0xFF); };
    const int left = of(above[0]) * (kWeightSum - y) + of(below[0]) * y,
              right = of(above[1]) * (kWeightSum - y) + of(below[1]) * y;
    mean |= static_cast<std::uint32_t>((left * (kWeightSum - x) + right * x) >> 14) << part;
  }
  return mean;
}
#endif

/// Adds with wraparound, because the position after the last pixel may overflow.
std::int32_t WrappingSum(std::int32_t a, std::int32_t b) {
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) + static_cast<std::uint32_t>(b));
}

/// Returns the weighted mean at a position where some of the four pixels may be outside the picture. Those
/// count as transparent.
std::uint32_t WeightedMeanAtEdge(const RotatedPicture& rotated, PicturePosition at) {
  const int column = at.x >> 16, row = at.y >> 16;
  const auto pixel = [&](int atX, int atY) -> std::uint32_t {
    if (atX < 0 || atY < 0 || atX >= rotated.size.x || atY >= rotated.size.y) return 0;
    return rotated.picture.first[atY * rotated.picture.stride + atX] | (rotated.isOpaque ? 0xFF000000 : 0);
  };
  const std::uint32_t above[2] = {pixel(column, row), pixel(column + 1, row)},
                      below[2] = {pixel(column, row + 1), pixel(column + 1, row + 1)};
  return WeightedMean(above, below, WeightAt(at.x), WeightAt(at.y));
}

/// Returns the part of `run` where the position is in [low, high). The position is `at` for pixel 0, and
/// changes by `step` from pixel to pixel.
PixelRun ClampRun(std::int64_t at, std::int64_t step, std::int64_t low, std::int64_t high, PixelRun run) {
  if (step == 0) return at >= low && at < high ? run : PixelRun{run.first, run.first};
  const auto up = [](std::int64_t a, std::int64_t b) { return a > 0 ? (a + b - 1) / b : -(-a / b); };
  const std::int64_t from = step > 0 ? up(low - at, step) : up(at - high + 1, -step),
                     to = step > 0 ? up(high - at, step) : up(at - low + 1, -step);
  run.first = static_cast<int>(std::clamp<std::int64_t>(from, run.first, run.end));
  run.end = static_cast<int>(std::clamp<std::int64_t>(to, run.first, run.end));
  return run;
}

/// Fills a run of target pixels. Each is mixed from four neighbouring pixels of the picture, which must all
/// be inside it.
void FillPortable(std::uint32_t* target, int count, const RotatedPicture& rotated, PicturePosition position) {
  const std::uint32_t alpha = rotated.isOpaque ? 0xFF000000 : 0;
  for (int i = 0; i < count; ++i) {
    const std::uint32_t* above =
        rotated.picture.first + (position.y >> 16) * rotated.picture.stride + (position.x >> 16);
    target[i] =
        WeightedMean(above, above + rotated.picture.stride, WeightAt(position.x), WeightAt(position.y)) |
        alpha;
    position = {WrappingSum(position.x, rotated.stepX), WrappingSum(position.y, rotated.stepY)};
  }
}

#ifdef __x86_64__
/// Same as FillPortable(), but four pixels at once.
__attribute__((target("avx2"))) void FillAvx2(std::uint32_t* target, int count, const RotatedPicture& rotated,
                                              PicturePosition position) {
  const auto& [first, perRow] = rotated.picture;
  const auto steps = [](int step) __attribute__((target("avx2"))) {
    return _mm_mullo_epi32(_mm_set1_epi32(step), _mm_setr_epi32(0, 1, 2, 3));
  };
  const __m128i right = _mm_slli_epi32(_mm_set1_epi32(rotated.stepX), 2),
                down = _mm_slli_epi32(_mm_set1_epi32(rotated.stepY), 2),
                alpha = _mm_set1_epi32(rotated.isOpaque ? static_cast<int>(0xFF000000) : 0);
  __m128i x = _mm_add_epi32(_mm_set1_epi32(position.x), steps(rotated.stepX)),
          y = _mm_add_epi32(_mm_set1_epi32(position.y), steps(rotated.stepY));
  // Each half of a register contains the left and the right neighbour of one pixel. This shuffle puts the
  // same channels of the two neighbours next to each other.
  const __m256i interleaveMask =
      _mm256_broadcastsi128_si256(_mm_setr_epi8(0, 1, 8, 9, 2, 3, 10, 11, 4, 5, 12, 13, 6, 7, 14, 15));
  const auto mean = [&](const std::uint32_t* one, const std::uint32_t* other, __m256i across,
                        __m256i below) __attribute__((target("avx2"))) {
    const auto load = [](const std::uint32_t* a, const std::uint32_t* b) __attribute__((target("avx2"))) {
      return _mm256_cvtepu8_epi16(_mm_unpacklo_epi64(_mm_loadl_epi64(reinterpret_cast<const __m128i*>(a)),
                                                     _mm_loadl_epi64(reinterpret_cast<const __m128i*>(b))));
    };
    const __m256i upper = load(one, other), lower = load(one + perRow, other + perRow);
    const __m256i rows = _mm256_add_epi16(_mm256_slli_epi16(upper, 7),
                                          _mm256_mullo_epi16(_mm256_sub_epi16(lower, upper), below));
    return _mm256_srli_epi32(_mm256_madd_epi16(_mm256_shuffle_epi8(rows, interleaveMask), across), 14);
  };
  const auto spread = [](__m128i weights, int one, int other) __attribute__((target("avx2"))) {
    const __m256i places = _mm256_setr_epi32(one, one, one, one, other, other, other, other);
    return _mm256_permutevar8x32_epi32(_mm256_castsi128_si256(weights), places);
  };
  const __m128i low = _mm_set1_epi32(kWeightSum - 1);
  int i = 0;
  for (; i + 4 <= count; i += 4) {
    const __m128i across = _mm_and_si128(_mm_srli_epi32(x, 9), low),
                  below = _mm_and_si128(_mm_srli_epi32(y, 9), low),
                  acrossWeights = _mm_or_si128(_mm_slli_epi32(across, 16),
                                               _mm_sub_epi32(_mm_set1_epi32(kWeightSum), across)),
                  belowWeights = _mm_or_si128(_mm_slli_epi32(below, 16), below);
    alignas(16) int at[4];
    _mm_store_si128(
        reinterpret_cast<__m128i*>(at),
        _mm_add_epi32(_mm_mullo_epi32(_mm_srai_epi32(y, 16), _mm_set1_epi32(perRow)), _mm_srai_epi32(x, 16)));
    const __m256i two = mean(first + at[0], first + at[1], spread(acrossWeights, 0, 1),
                             spread(belowWeights, 0, 1)),
                  more = mean(first + at[2], first + at[3], spread(acrossWeights, 2, 3),
                              spread(belowWeights, 2, 3)),
                  words = _mm256_packus_epi32(two, more), bytes = _mm256_packus_epi16(words, words);
    const __m128i pixels =
        _mm_unpacklo_epi32(_mm256_castsi256_si128(bytes), _mm256_extracti128_si256(bytes, 1));
    _mm_storeu_si128(reinterpret_cast<__m128i*>(target + i), _mm_or_si128(pixels, alpha));
    x = _mm_add_epi32(x, right);
    y = _mm_add_epi32(y, down);
  }
  FillPortable(target + i, count - i, rotated, {_mm_cvtsi128_si32(x), _mm_cvtsi128_si32(y)});
}
const auto s_fillInnerPixels = __builtin_cpu_supports("avx2") ? FillAvx2 : FillPortable;
#else
const auto s_fillInnerPixels = FillPortable;
#endif

}  // namespace

PixelRun FillRotatedRow(std::uint32_t* target, int width, const RotatedPicture& rotated, std::int64_t x,
                        std::int64_t y) {
  const auto [picture, size, isOpaque, right, down] = rotated;
  const auto positionAt = [&](int i) -> PicturePosition {
    return {static_cast<std::int32_t>(x + std::int64_t{i} * right),
            static_cast<std::int32_t>(y + std::int64_t{i} * down)};
  };
  const auto within = [&](std::int64_t low, SDL_Point high, PixelRun run) {
    run = ClampRun(x, right, low, std::int64_t{high.x} * 65536, run);
    return ClampRun(y, down, low, std::int64_t{high.y} * 65536, run);
  };
  // `partlyInside`: at least one of the four pixels is inside the picture. `fullyInside`: all four are.
  const PixelRun partlyInside = within(-65536, size, {0, width}),
                 fullyInside = within(0, {size.x - 1, size.y - 1}, partlyInside);

  for (int i = partlyInside.first; i < fullyInside.first; ++i)
    target[i] = WeightedMeanAtEdge(rotated, positionAt(i));
  s_fillInnerPixels(target + fullyInside.first, fullyInside.end - fullyInside.first, rotated,
                    positionAt(fullyInside.first));
  for (int i = fullyInside.end; i < partlyInside.end; ++i)
    target[i] = WeightedMeanAtEdge(rotated, positionAt(i));
  return partlyInside;
}

}  // namespace Engine
