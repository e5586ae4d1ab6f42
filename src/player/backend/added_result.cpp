#include "engine/json.h"
#include "player/backend/play_fab_communicator.h"
#include "player/changes/player_cache.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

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
  PlayerCache& cache = PlayerCache::instance();
  for (const AddedTower& tower : added.towers) cache.UpdateSingleViza(tower.towerType, tower.amount, 0);
  for (const AddedKingTower& tower : added.kingTowers)
    cache.UpdateKingTower(tower.kingTowerType, tower.amount, 0);
  return added;
}

}  // namespace Viza
