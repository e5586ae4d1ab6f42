#pragma once
#include <string>

#include "engine/motion/animator.h"

namespace Viza {

/// Makes the button gold and animated if there is something to do behind it. Its animator must have the
/// controller "rewardable".
void SetRewardable(Animator& button, bool isRewardable, const std::string& otherwise = "button/blue");

}  // namespace Viza
