#pragma once
#include <vector>

#include "rules/towers/tower_records.h"

namespace Viza {

struct GarageSeasonPackage;

namespace PlayerDataHelper {

// The server's towers with the changed ones in place of theirs, in the order of their kinds.
std::vector<InventoryViza> MergeNormalTowerList(const std::vector<InventoryViza>& server,
                                                const std::vector<InventoryViza>& local);
std::vector<InventoryKingTower> MergeKingTowerList(const std::vector<InventoryKingTower>& server,
                                                   const std::vector<InventoryKingTower>& local);

/// Whether the shop offers a season package. `package` is the first that is not bought, offered or not.
bool IsSeasonPackageAvailable(const GarageSeasonPackage*& package);

}  // namespace PlayerDataHelper
}  // namespace Viza
