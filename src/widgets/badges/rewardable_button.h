#pragma once
#include <string>

#include "engine/motion/animator.h"

namespace Viza {

/// Makes the button gold and animated if `isRewardable` is true. If not, the button has the picture
/// `defaultSprite`. The animator must have the controller "rewardable".
void SetRewardable(Animator& button, bool isRewardable, const std::string& defaultSprite = "button/blue");

}  // namespace Viza
