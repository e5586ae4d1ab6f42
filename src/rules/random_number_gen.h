#pragma once
#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

namespace Viza {

/// Random numbers. Each world has its own sequence. A seed produces the same numbers on all platforms.
class RandomNumberGen {
 public:
  /// Restarts the sequence with a seed. Until the first call the seed is random.
  static void Refresh(std::int32_t seed);

  /// From 0 up to but not including the limit. Throws std::invalid_argument if the limit is negative.
  static std::int32_t Next(std::int32_t maxValue);
  /// From `minValue` up to but not including `maxValue`. Throws std::invalid_argument if `minValue` is
  /// greater than `maxValue`.
  static std::int32_t Next(std::int32_t minValue, std::int32_t maxValue);
  /// From 0 up to but not including 1.
  static double NextDouble();

  static bool IsPercentage(int percent) { return Next(100) < percent; }

  /// Returns a random element of the list. If the list is empty, returns the fallback without drawing a
  /// number.
  template <class T>
  static T Pick(const std::vector<T>& list, T fallback = {}) {
    return list.empty() ? fallback
                        : list[static_cast<std::size_t>(Next(static_cast<std::int32_t>(list.size())))];
  }

  class Generator {
   public:
    Generator();
    explicit Generator(std::int32_t seed);
    std::int32_t NextInt();

   private:
    std::array<std::int32_t, 56> m_numbers{};  // the first element is unused
    int m_next = 0;
    int m_nextSubtracted = 21;
  };
};

}  // namespace Viza
