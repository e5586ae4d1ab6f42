#include "engine/json.h"
#include "player/backend/clan_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/changes/player_cache.h"
#include "player/clans/chat_manager.h"
#include "player/player_data.h"
#include "rules/rewards/reward_records.h"
#include "rules/towers/rarity_rule.h"

namespace Viza {

/// The clan hears of a legendary tower that the player hasn't had before.
static void CheckNewLegendTowers(const std::vector<AddedTower>& towers) {
  if (!ClanComponent::Joined()) return;
  for (const AddedTower& tower : towers) {
    if (RarityRule::GetRarity(tower.towerType) != Rarity::Legend || tower.amount <= 0) continue;
    const auto owned = PlayerData::instance().GetViza(tower.towerType);
    if (!owned || owned->Count <= 0)
      ChatManager::instance()->SendUnlockedLegendMessage(tower.towerType, tower.limitedId > 0);
  }
}

AddedResult PlayFabCommunicator::GetAddedResult(const JsonObject& reply) {
  AddedResult added{.coin = reply.Get<int>("coin"),
                    .diamond = reply.Get<int>("diamond"),
                    .towers = reply.Get<std::vector<AddedTower>>("towers"),
                    .kingTowers = reply.Get<std::vector<AddedKingTower>>("kingTowers"),
                    .mirrorTicket = reply.Get<int>("mirrorTicket"),
                    .coopTicket = reply.Get<int>("coopTicket"),
                    .platinumTicket = reply.Get<int>("platinumTicket"),
                    .ruby = reply.Get<int>("ruby"),
                    .emoticons = reply.Get<std::vector<Emoticon::Types>>("emoticons"),
                    .coopAdmission = reply.Get<int>("coopAdmission"),
                    .dh = reply.Get<int>("dh")};
  CheckNewLegendTowers(added.towers);
  PlayerCache& cache = PlayerCache::instance();
  for (const AddedTower& tower : added.towers) cache.UpdateSingleViza(tower.towerType, tower.amount, 0);
  for (const AddedKingTower& tower : added.kingTowers)
    cache.UpdateKingTower(tower.kingTowerType, tower.amount, 0);
  return added;
}

}  // namespace Viza
