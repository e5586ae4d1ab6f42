#pragma once
#include <string>

#include "engine/motion/animator.h"

namespace Viza {

/// Makes the button gold and animated if something is waiting for the player there. Its animator must play
/// "rewardable".
void SetRewardable(Animator& button, bool isRewardable, const std::string& otherwise = "button/blue");

}  // namespace Viza
