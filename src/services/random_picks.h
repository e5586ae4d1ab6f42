#pragma once
#include <algorithm>
#include <utility>
#include <vector>

#include "services/random_source.h"

namespace Viza {

/// Picks a random entry by weight; null if all weights are 0.
template <class T, class Number>
const T* PickWeighted(RandomSource& random, const std::vector<T>& choices, Number T::* weight) {
  double sum = 0;
  for (const T& choice : choices) sum += choice.*weight;
  constexpr std::uint32_t kResolution = 1U << 30;
  double weightLeft = sum * random.Below(kResolution) / kResolution;
  for (const T& choice : choices) {
    weightLeft -= choice.*weight;
    if (weightLeft < 0) return &choice;
  }
  return nullptr;
}

/// Picks `count` different entries at random; all if there are fewer.
template <class T>
std::vector<T> PickSeveral(RandomSource& random, std::vector<T> choices, std::size_t count) {
  count = std::min(count, choices.size());
  for (std::size_t i = 0; i < count; ++i)
    std::swap(choices[i], choices[i + random.Below(static_cast<std::uint32_t>(choices.size() - i))]);
  choices.resize(count);
  return choices;
}

}  // namespace Viza
