#pragma once
#include <string>

#include "engine/motion/animator.h"

namespace Viza {

/// Makes the button gold and animated if something can be claimed there. Its animator must play "rewardable".
void SetRewardable(Animator& button, bool isRewardable, const std::string& otherwise = "button/blue");

}  // namespace Viza
