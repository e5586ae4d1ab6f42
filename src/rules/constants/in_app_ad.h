#pragma once
#include <cmath>

#include "rules/constants/battle.h"

/// The buffs that players get for watching an advertisement.
namespace Viza::Constants::InAppAd {

inline constexpr int BuffDurationSeconds = 1800;
inline constexpr int LimitedBuffCountDaily = 5;
inline constexpr float BuffMultiplyFactor = 1.5f;
inline constexpr float BuffBonusRate = 0.5f;
inline constexpr int BuffedInitialPlayerSP = static_cast<int>(initialPlayerSP * BuffMultiplyFactor);

inline int GetBuffedValue(int /*type*/, int value) {
  return static_cast<int>(std::floor(static_cast<float>(value) * BuffMultiplyFactor));
}
/// Reverses GetBuffedValue.
inline int GetOriginalValue(int /*type*/, int value) {
  return static_cast<int>(std::ceil(static_cast<float>(value) / BuffMultiplyFactor));
}

}  // namespace Viza::Constants::InAppAd
