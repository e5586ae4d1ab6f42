#pragma once
#include <string>

#include "engine/motion/animator.h"

namespace Viza {

/// A button stirs and is gold once there is something to do behind it. Its animator plays "rewardable".
void SetRewardable(Animator& button, bool isRewardable, const std::string& otherwise = "button/blue");

}  // namespace Viza
