#include "rules/constants/battle.h"

#include <algorithm>

namespace Viza::Constants {

PerWorld<int> DevMonsterSpeedx10 = 0;

void AddDevMonsterSpeed(int speed) { DevMonsterSpeedx10 = std::clamp(DevMonsterSpeedx10 + speed, -5, 30); }

float DevMonsterSpeed() { return static_cast<float>(DevMonsterSpeedx10) / 10.0f; }

}  // namespace Viza::Constants
