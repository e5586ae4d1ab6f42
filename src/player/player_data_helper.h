#pragma once
#include <vector>

#include "rules/towers/tower_records.h"

namespace Viza {

struct GarageSeasonPackage;
class PlayerData;

namespace PlayerDataHelper {

// These merge two lists of towers, and sort them by kind. If both lists contain a kind, the local tower is
// used.
std::vector<InventoryViza> MergeNormalTowerList(const std::vector<InventoryViza>& server,
                                                const std::vector<InventoryViza>& local);
std::vector<InventoryKingTower> MergeKingTowerList(const std::vector<InventoryKingTower>& server,
                                                   const std::vector<InventoryKingTower>& local);

/// Whether the shop offers a season package. In any case, sets `package` to the first one that the player
/// hasn't bought, or to null.
bool IsSeasonPackageAvailable(const GarageSeasonPackage*& package);

/// Updates the player's `trophyRewards`, `quoriChests` and `cardChest`, which depend on their trophies.
/// `cardChest` also depends on how many chests of its kind were bought.
void UpdateChests(PlayerData& player);

}  // namespace PlayerDataHelper
}  // namespace Viza
