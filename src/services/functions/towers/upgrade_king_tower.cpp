#include <algorithm>

#include "records/functions/towers.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/towers/king_tower_rule.h"
#include "rules/towers/tower_records.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

EmptyReply Handle(FunctionCall& call, const UpgradeKingTower& request) {
  auto towers = call.account.Read<std::vector<InventoryKingTower>>(PlayerDataKey::kingTowers);
  const auto tower = std::ranges::find(towers, request.KingTowerType, &InventoryKingTower::KingType);
  if (tower == towers.end()) throw Refused("the player doesn't own this king tower");
  const Rarity rarity = KingTowerRule::GetRarity(tower->KingType);
  Pay(call, PriceType::Coin, KingTowerRule::GetNextCostCoin(rarity, tower->ClassLevel));
  if (!KingTowerRule::IsUpgradable(rarity, tower->ClassLevel, tower->Count))
    throw Refused("not enough pieces");

  ++tower->ClassLevel;
  call.account.Write(PlayerDataKey::kingTowers, towers);
  call.account.AddProgress(ProgressType::UpgradeAnyKingTower, 1);
  return {};
}
REGISTER_SERVER_FUNCTION(UpgradeKingTower)

}  // namespace
}  // namespace Viza::Functions
