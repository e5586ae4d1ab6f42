#pragma once
#include "battle/core/towers/upgrade_value.h"

namespace Viza {

// The cloud that a monster with the Virus debuff leaves when it dies. Its damage and duration depend on the
// Virus die that applied the debuff.

inline constexpr UpgradeValue<int> kVirusDamage{150, 10, 50};  // the first two are per pip
inline constexpr UpgradeValue<float> kVirusDuration{2, 0, 0.25f};
inline constexpr float virusDamageInterval = 1;  // in seconds, like kVirusDuration

constexpr std::int64_t GetVirusDamage(int classLevel, int powerUp, int dotCount) {
  return std::int64_t{dotCount} * (kVirusDamage.base + kVirusDamage.classLevelStep * (classLevel - 1)) +
         kVirusDamage.powerUpStep * (powerUp - 1);
}
constexpr float GetVirusDuration(int classLevel, int powerUp) {
  return GetUpgradeValue(kVirusDuration.base, kVirusDuration.classLevelStep, kVirusDuration.powerUpStep,
                         classLevel, powerUp);
}

}  // namespace Viza
