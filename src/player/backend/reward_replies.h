#pragma once
#include <vector>

#include "rules/rewards/reward_records.h"
#include "rules/towers/tower_records.h"

namespace Viza {

/// Adds the rewards of a server call to the player's data and raises the events. Also announces new legendary
/// towers to the clan, and requests the shop's hot deal again if there is a legendary tower. To display the
/// rewards, call `ShowGain` in popups/rewards/.
void TakeRewards(const std::vector<AddedResult>& added,
                 const std::vector<AdditionalTowerInfo>& towerInfos = {});

}  // namespace Viza
