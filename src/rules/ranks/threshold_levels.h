#pragma once
#include <algorithm>
#include <span>

namespace Viza {

/// Returns the level of a value. Level L covers the values from thresholds[L - 1] up to but not including
/// thresholds[L]. Returns 1 for values below the first threshold, and for those from the last one on.
constexpr int GetLevelOrOne(std::span<const int> thresholds, int value) {
  const auto next = std::ranges::upper_bound(thresholds, value);
  return next == thresholds.end() ? 1 : std::max(1, static_cast<int>(next - thresholds.begin()));
}

}  // namespace Viza
