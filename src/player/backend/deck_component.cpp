#include "player/backend/deck_component.h"

#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"

namespace Viza {

/// A tower that the player has not got is refused without asking.
static void Upgrade(bool isOwned, std::string_view function, JsonObject parameters,
                    DeckComponent::OnUpgrade onUpgrade, ErrorAction onError) {
  if (!isOwned) return onError();
  PlayFabCommunicator::ExecuteCloudScript(
      {function}, std::move(parameters),
      [onUpgrade = std::move(onUpgrade)](const JsonObject&) { Run(onUpgrade); }, std::move(onError));
}

void DeckComponent::UpgradeKingTower(KingTowerType kingType, OnUpgrade onUpgrade, ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("KingTowerType", std::string(NameOf(kingType)));
  Upgrade(PlayerData::instance().HasKing(kingType), "upgradeKingTower", std::move(parameters),
          std::move(onUpgrade), std::move(onError));
}

void DeckComponent::UpgradeNormalTower(VizaType towerType, OnUpgrade onUpgrade, ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("VizaType", std::string(NameOf(towerType)));
  Upgrade(PlayerData::instance().GetViza(towerType).has_value(), "upgrade", std::move(parameters),
          std::move(onUpgrade), std::move(onError));
}

void DeckComponent::UpgradeQuickNormalTower(VizaType towerType, int addLevel, OnUpgrade onUpgrade,
                                            ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("towerType", std::string(NameOf(towerType)));
  parameters.Add("addLevel", std::int64_t{addLevel});
  Upgrade(PlayerData::instance().GetViza(towerType).has_value(), "upgradeQuick", std::move(parameters),
          std::move(onUpgrade), std::move(onError));
}

}  // namespace Viza
