#include "player/backend/apply_rewards.h"

#include <algorithm>

#include "player/backend/clan_component.h"
#include "player/backend/shop_component.h"
#include "player/clans/chat_manager.h"
#include "player/player_data.h"
#include "rules/towers/rarity_rule.h"

namespace Viza {

/// Returns the legendary towers among the rewards, each kind only once.
static std::vector<AddedTower> GetLegends(const std::vector<AddedResult>& added) {
  std::vector<AddedTower> legends;
  for (const AddedResult& result : added)
    for (const AddedTower& tower : result.towers)
      if (RarityRule::GetRarity(tower.towerType) == Rarity::Legend && tower.amount > 0 &&
          !std::ranges::count(legends, tower.towerType, &AddedTower::towerType))
        legends.push_back(tower);
  return legends;
}

/// Announces in the clan's chat which of these legendary towers the player doesn't have yet.
static void AnnounceNewLegends(const std::vector<AddedTower>& legends) {
  for (const AddedTower& tower : legends)
    if (PlayerData::instance().GetTower(tower.towerType).Count <= 0 && ClanComponent::Joined())
      ChatManager::instance()->SendUnlockedLegendMessage(tower.towerType, tower.limitedId > 0);
}

void ApplyRewards(const std::vector<AddedResult>& added, const std::vector<AdditionalTowerInfo>& towerInfos) {
  const std::vector<AddedTower> legends = GetLegends(added);
  AnnounceNewLegends(legends);
  if (!legends.empty()) ShopComponent::UpdateHotDeal();  // only owners of a legendary tower get hot deals
  PlayerData& player = PlayerData::instance();
  for (const AddedResult& result : added) player.ApplyAddedResult(result);
  for (const AdditionalTowerInfo& info : towerInfos) player.ApplyTowerInfo(info);
  player.InvokePlayerDataChanged();
  player.InvokeAsAddedResult(added);
}

}  // namespace Viza
