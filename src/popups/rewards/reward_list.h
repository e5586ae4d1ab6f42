#pragma once
#include <vector>

#include "rules/rewards/reward_records.h"

namespace Engine {
class SceneObject;
}

namespace Viza {

/// Adds an element for each reward to `list`, which should be a layout group. Tapping an element shows its
/// details. Amounts of the same currency are added up.
void ShowRewards(SceneObject& list, const std::vector<MailReward>& rewards);

}  // namespace Viza
