#pragma once
#include <vector>

#include "rules/rewards/reward_records.h"
#include "rules/towers/tower_records.h"

namespace Viza {

/// Whatever a call of this folder brings is the player's at once: it counts, and all who want to know of it
/// hear so, the clan and the shop too. `ShowGain` of popups/rewards/ lets him see it.
void TakeRewards(const std::vector<AddedResult>& added,
                 const std::vector<AdditionalTowerInfo>& towerInfos = {});

}  // namespace Viza
