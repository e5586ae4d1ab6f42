#include "player/backend/apply_rewards.h"

#include <set>

#include "player/backend/clan_component.h"
#include "player/backend/shop_component.h"
#include "player/clans/chat_manager.h"
#include "player/player_data.h"
#include "rules/towers/rarity_rule.h"

namespace Viza {

/// Announces in the clan's chat which legendary towers are new to the player. If there is any legendary tower
/// among the rewards, also requests new hot deals, because only owners of a legendary tower get them.
static void ProcessLegendaryTowers(const std::vector<AddedResult>& added) {
  std::set<VizaType> legends;
  for (const AddedResult& result : added) {
    for (const AddedTower& tower : result.towers) {
      if (RarityRule::GetRarity(tower.towerType) != Rarity::Legend || tower.amount <= 0) continue;
      const bool isNew = PlayerData::instance().GetTower(tower.towerType).Count <= 0;
      if (legends.insert(tower.towerType).second && isNew && ClanComponent::Joined())
        ChatManager::instance()->SendUnlockedLegendMessage(tower.towerType, tower.limitedId > 0);
    }
  }
  if (!legends.empty()) ShopComponent::UpdateHotDeal();
}

void ApplyRewards(const std::vector<AddedResult>& added, const std::vector<AdditionalTowerInfo>& towerInfos) {
  ProcessLegendaryTowers(added);
  PlayerData& player = PlayerData::instance();
  for (const AddedResult& result : added) player.ApplyAddedResult(result);
  for (const AdditionalTowerInfo& info : towerInfos) player.ApplyTowerInfo(info);
  player.InvokePlayerDataChanged();
  player.InvokeAsAddedResult(added);
}

}  // namespace Viza
