#pragma once
#include <vector>

#include "rules/rewards/reward_records.h"
#include "rules/towers/tower_records.h"

namespace Viza {

/// Adds the rewards of a server call to the player's data, and raises the events for these changes. If the
/// rewards include a legendary tower, also requests the shop's hot deal again. Announces new legendary towers
/// in the clan's chat. To display the rewards, call `QueueRewards` in popups/rewards/.
void ApplyRewards(const std::vector<AddedResult>& added,
                  const std::vector<AdditionalTowerInfo>& towerInfos = {});

}  // namespace Viza
