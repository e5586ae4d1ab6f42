#include "core/debug_extension.h"
#include "engine/format.h"
#include "player/backend/clan_component.h"
#include "player/backend/reward_replies.h"
#include "player/clans/chat_manager.h"
#include "player/player_data.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"

namespace Viza {

/// The clan hears of a legendary tower that the player hasn't had before.
static void CheckNewLegendTowers(const std::vector<AddedTower>& towers) {
  for (const AddedTower& tower : towers) {
    if (RarityRule::GetRarity(tower.towerType) != Rarity::Legend || tower.amount <= 0) continue;
    const auto owned = PlayerData::instance().GetViza(tower.towerType);
    const bool isNew = !owned || owned->Count <= 0;
    DebugExtension::LogBattle(Format("{0} is new:({1})", tower.towerType, isNew));
    if (isNew && ClanComponent::Joined())
      ChatManager::instance()->SendUnlockedLegendMessage(tower.towerType, tower.limitedId > 0);
  }
}

void TakeReward(const AddedResult& added) {
  CheckNewLegendTowers(added.towers);
  PlayerData::instance().ApplyAddedResult(added);
}

}  // namespace Viza
