#pragma once
#include <vector>

#include "player/changes/granted_moment.h"
#include "rules/rewards/chest_types.h"
#include "rules/rewards/reward_records.h"
#include "rules/towers/tower_records.h"

namespace Viza {

/// One chest to unbox, with what lies in it.
struct ChestUnboxingContentParam {
  ChestType chestType{};
  std::vector<AddedTower> addedTowers;
  std::vector<AddedKingTower> addedKingTowers;
  int addedCoins = 0, addedDiamonds = 0;
  GrantedMoment granted = {};
};

/// The results of a server call, sorted by how they are shown.
struct CollectedRewards {
  std::vector<ChestUnboxingContentParam> chests;
  std::vector<AddedTower> towers;
  std::vector<Emoticon::Types> emoticons;
  int coins = 0, diamonds = 0, coopTickets = 0, platinumTickets = 0, mirrorTickets = 0;
  int coopAdmission = 0, dungeonHearts = 0;
};

/// `towerInfos` tells which of the towers are limited editions.
CollectedRewards CollectRewards(const std::vector<AddedResult>& results,
                                const std::vector<AdditionalTowerInfo>& towerInfos);

}  // namespace Viza
