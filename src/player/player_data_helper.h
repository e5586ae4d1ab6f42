#pragma once
#include <vector>

#include "rules/towers/tower_records.h"

namespace Viza {

struct GarageSeasonPackage;
class PlayerData;

namespace PlayerDataHelper {

// The server's towers with the changed ones in place of theirs, in the order of their kinds.
std::vector<InventoryViza> MergeNormalTowerList(const std::vector<InventoryViza>& server,
                                                const std::vector<InventoryViza>& local);
std::vector<InventoryKingTower> MergeKingTowerList(const std::vector<InventoryKingTower>& server,
                                                   const std::vector<InventoryKingTower>& local);

/// Whether the shop offers a season package. `package` is the first that is not bought, offered or not.
bool IsSeasonPackageAvailable(const GarageSeasonPackage*& package);

/// What the chests of the shop and of the trophy road hold: that depends on the trophies, and on how many
/// were bought.
void WorkOutChests(PlayerData& player);

}  // namespace PlayerDataHelper
}  // namespace Viza
