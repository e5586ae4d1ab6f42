#include "player/player_data_helper.h"

#include <algorithm>

#include "core/app_service.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "rules/title_data.h"

namespace Viza {

template <class Tower, class Kind>
static std::vector<Tower> Merge(const std::vector<Tower>& server, const std::vector<Tower>& local,
                                Kind kind) {
  std::vector<Tower> merged = local;
  merged.insert(merged.end(), server.begin(), server.end());
  std::ranges::stable_sort(merged, {}, kind);  // so the local one comes first of its kind
  const auto rest = std::ranges::unique(merged, {}, kind);
  merged.erase(rest.begin(), rest.end());
  return merged;
}

std::vector<InventoryViza> PlayerDataHelper::MergeNormalTowerList(const std::vector<InventoryViza>& server,
                                                                  const std::vector<InventoryViza>& local) {
  return Merge(server, local, [](const InventoryViza& tower) { return tower.VizaType; });
}

std::vector<InventoryKingTower> PlayerDataHelper::MergeKingTowerList(
    const std::vector<InventoryKingTower>& server, const std::vector<InventoryKingTower>& local) {
  return Merge(server, local, [](const InventoryKingTower& tower) { return tower.KingType; });
}

bool PlayerDataHelper::IsSeasonPackageAvailable(const GarageSeasonPackage*& package) {
  const Garage& garage = TitleData::instance().garage();
  const auto found = std::ranges::find_if(garage.seasonPackages, [](const GarageSeasonPackage& each) {
    return !PlayerData::instance().IsPurchased(each.shopId);
  });
  package = found == garage.seasonPackages.end() ? nullptr : &*found;
  return package && garage.misc.seasonPackage &&
         SealedContentsManager::instance().IsUnsealed(SealedContentsTypes::Season).Unsealed &&
         IsSeasonOngoing();
}

}  // namespace Viza
