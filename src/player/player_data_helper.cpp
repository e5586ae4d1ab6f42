#include "player/player_data_helper.h"

#include <algorithm>

#include "core/app_service.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"

namespace Viza {

template <class Tower, class Kind>
static std::vector<Tower> Merge(const std::vector<Tower>& server, const std::vector<Tower>& local,
                                Kind kind) {
  std::vector<Tower> merged = local;
  merged.insert(merged.end(), server.begin(), server.end());
  std::ranges::stable_sort(merged, {}, kind);  // stable, so the local tower comes before the server's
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

void PlayerDataHelper::UpdateChests(PlayerData& player) {
  const Garage& garage = TitleData::instance().garage();
  const int trophies = player.player.battle_trophy;
  player.trophyRewards = TrophyRule::GetTrophyRewards(garage, trophies, 0);
  player.quoriChests = TrophyRule::GetQuoriChests(garage, trophies, 0);
  player.cardChest = TrophyRule::GetCardChest(garage, trophies, player.CardChestBuyCount());
}

}  // namespace Viza
