#pragma once
#include <cstdint>

namespace Viza {

// The cloud that an infected monster leaves where it dies, by the numbers of the Virus die that infected it.

inline constexpr float virusDamageInterval = 1;  // seconds

constexpr std::int64_t GetVirusDamage(int classLevel, int powerUp, int dotCount) {
  return std::int64_t{dotCount} * (150 + 10 * (classLevel - 1)) + 50 * (powerUp - 1);
}
constexpr float GetVirusDuration(int /*classLevel*/, int powerUp) {  // seconds
  return 2.0f + 0.25f * static_cast<float>(powerUp - 1);
}

}  // namespace Viza
