#pragma once
#include <algorithm>
#include <span>

namespace Viza {

/// The level of a value, where level L covers thresholds[L - 1] up to but not including thresholds[L]. Below
/// the first threshold, and past the last one, it is 1.
constexpr int LevelByThresholds(std::span<const int> thresholds, int value) {
  const auto next = std::ranges::upper_bound(thresholds, value);
  return next == thresholds.end() ? 1 : std::max(1, static_cast<int>(next - thresholds.begin()));
}

}  // namespace Viza
