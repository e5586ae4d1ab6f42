#include <algorithm>

#include "records/functions/towers.h"
#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/tower_records.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

/// Raises a tower's class level by some steps. The player needs enough cards, and pays coins. The cards
/// aren't used up, because their number is the total ever collected.
EmptyReply UpgradeTower(FunctionCall& call, VizaType type, int levels) {
  auto towers = call.account.Read<std::vector<InventoryViza>>(PlayerDataKey::dices);
  const auto tower = std::ranges::find(towers, type, &InventoryViza::VizaType);
  if (tower == towers.end()) throw Refused("the player doesn't own this tower");
  const Rarity rarity = RarityRule::GetRarity(type);
  const int coins = call.account.Balance(VirtualCurrencyKey::coin);
  // Pay before checking the cards: if the player has already upgraded the tower on another device, the error
  // should be that the price has changed.
  Pay(call, PriceType::Coin, RarityRule::GetQuickCostCoin(rarity, tower->ClassLevel, levels));
  if (levels < 1 || levels > RarityRule::GetUpgradableLevel(rarity, tower->ClassLevel, tower->Count, coins))
    throw Refused("not enough cards or coins");

  tower->ClassLevel += levels;
  call.account.Write(PlayerDataKey::dices, towers);
  call.account.AddProgress(ProgressType::UpgradeAnyNormalTower, levels);
  return {};
}

EmptyReply Handle(FunctionCall& call, const Upgrade& request) {
  return UpgradeTower(call, request.VizaType, 1);
}
REGISTER_SERVER_FUNCTION(Upgrade)

EmptyReply Handle(FunctionCall& call, const UpgradeQuick& request) {
  return UpgradeTower(call, request.towerType, request.addLevel);
}
REGISTER_SERVER_FUNCTION(UpgradeQuick)

}  // namespace
}  // namespace Viza::Functions
