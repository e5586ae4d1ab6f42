#pragma once
#include <vector>

#include "rules/rewards/reward_records.h"

namespace Engine {
class SceneObject;
}

namespace Viza {

/// Fills `list` with an element for each reward. It should be a layout group. Amounts of the same currency
/// are added up.
void ShowRewards(SceneObject& list, const std::vector<MailReward>& rewards);

}  // namespace Viza
