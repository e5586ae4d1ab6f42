#pragma once
#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

namespace Viza {

/// The shared source of chance. From a seed its numbers are the same everywhere, and each draw moves it on
/// for all callers.
class RandomNumberGen {
 public:
  /// Begins the sequence of a seed. Until the first call it is a random one.
  static void Refresh(std::int32_t seed);

  /// From 0 up to but not including the limit. Throws std::invalid_argument when the limit is negative.
  static std::int32_t Next(std::int32_t maxValue);
  /// Throws std::invalid_argument when the limits are the wrong way round.
  static std::int32_t Next(std::int32_t minValue, std::int32_t maxValue);
  /// From 0 up to but not including 1.
  static double NextDouble();

  static bool IsPercentage(int percent) { return Next(100) < percent; }

  /// An element of the list. An empty one gives the fallback and leaves the sequence where it is.
  template <class T>
  static T Pick(const std::vector<T>& list, T fallback = {}) {
    return list.empty() ? fallback
                        : list[static_cast<std::size_t>(Next(static_cast<std::int32_t>(list.size())))];
  }

  /// The state of one sequence.
  class Generator {
   public:
    Generator();
    explicit Generator(std::int32_t seed);
    std::int32_t Draw();

   private:
    std::array<std::int32_t, 56> m_numbers{};  // the first is not used
    int m_next = 0;
    int m_nextSubtracted = 21;
  };
};

}  // namespace Viza
