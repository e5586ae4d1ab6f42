#pragma once
#include <vector>

#include "rules/rewards/reward_records.h"

namespace Engine {
class SceneObject;
}

namespace Viza {

/// Replaces the children of `list`, which should be a layout group, with elements for the rewards. Amounts of
/// the same currency are added up.
void ShowRewards(SceneObject& list, const std::vector<MailReward>& rewards);

}  // namespace Viza
