#pragma once
#include <vector>

#include "rules/rewards/reward_records.h"

namespace Engine {
class SceneObject;
}

namespace Viza {

/// Fills an object, which is best a group, with an element for each reward; a tap tells more. Equal
/// currencies are summed.
void ShowRewards(SceneObject& list, const std::vector<MailReward>& rewards);

}  // namespace Viza
