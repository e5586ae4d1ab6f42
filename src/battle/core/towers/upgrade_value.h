#pragma once
#include <cstdint>

namespace Viza {

/// A value, and its increase per class level and per power-up.
template <class T>
struct UpgradeValue {
  T base{}, classLevelStep{}, powerUpStep{};
};

constexpr int GetUpgradeValue(int base, int classLevelValue, int powerUpValue, int classLevel, int powerUp) {
  return base + classLevelValue * (classLevel - 1) + powerUpValue * (powerUp - 1);
}
constexpr std::int64_t GetUpgradeValueLong(int base, int classLevelValue, int powerUpValue, int classLevel,
                                           int powerUp) {
  return std::int64_t{base} + classLevelValue * (classLevel - 1) + powerUpValue * (powerUp - 1);
}
constexpr float GetUpgradeValue(float base, float classLevelValue, float powerUpValue, int classLevel,
                                int powerUp) {
  return base + classLevelValue * static_cast<float>(classLevel - 1) +
         powerUpValue * static_cast<float>(powerUp - 1);
}

}  // namespace Viza
