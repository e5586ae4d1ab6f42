#include "player/backend/deck_component.h"

#include "player/backend/call_server_function.h"
#include "player/player_data.h"
#include "records/functions/towers.h"

namespace Viza {

/// Calls the server function for an upgrade. If the player doesn't own the tower, only calls `onError`.
template <class Function>
static void Upgrade(bool isOwned, const Function& function, DeckComponent::OnUpgrade onUpgrade,
                    ErrorAction onError) {
  if (!isOwned) return onError();
  CallTransaction(
      function, [onUpgrade = std::move(onUpgrade)](const auto&) { Run(onUpgrade); }, std::move(onError));
}

void DeckComponent::UpgradeKingTower(KingTowerType kingType, int coins, OnUpgrade onUpgrade,
                                     ErrorAction onError) {
  Upgrade(PlayerData::instance().HasKing(kingType),
          Functions::UpgradeKingTower{kingType, {PriceType::Coin, coins}}, std::move(onUpgrade),
          std::move(onError));
}

void DeckComponent::UpgradeNormalTower(VizaType towerType, int coins, OnUpgrade onUpgrade,
                                       ErrorAction onError) {
  Upgrade(PlayerData::instance().GetViza(towerType).has_value(),
          Functions::Upgrade{towerType, {PriceType::Coin, coins}}, std::move(onUpgrade), std::move(onError));
}

void DeckComponent::UpgradeQuickNormalTower(VizaType towerType, int addLevel, int coins, OnUpgrade onUpgrade,
                                            ErrorAction onError) {
  Upgrade(PlayerData::instance().GetViza(towerType).has_value(),
          Functions::UpgradeQuick{towerType, addLevel, {PriceType::Coin, coins}}, std::move(onUpgrade),
          std::move(onError));
}

}  // namespace Viza
