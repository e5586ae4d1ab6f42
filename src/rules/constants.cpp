#include "rules/constants.h"

#include <algorithm>
#include <cmath>

namespace Viza::Constants {

PerWorld<int> DevMonsterSpeedx10 = 0;

void AddDevMonsterSpeed(int speed) { DevMonsterSpeedx10 = std::clamp(DevMonsterSpeedx10 + speed, -5, 30); }

float DevMonsterSpeed() { return static_cast<float>(DevMonsterSpeedx10) / 10.0f; }

int InAppAd::GetBuffedValue(int, int value) {
  return static_cast<int>(std::floor(static_cast<float>(value) * BuffMultiplyFactor));
}

int InAppAd::GetOriginalValue(int, int value) {
  return static_cast<int>(std::ceil(static_cast<float>(value) / BuffMultiplyFactor));
}

}  // namespace Viza::Constants
