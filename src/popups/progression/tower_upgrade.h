#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "engine/geometry.h"
#include "engine/ui/button.h"
#include "player/player_data_ready.h"
#include "rules/towers/tower_types.h"

/// Upgrades the player's towers and kings: sends the request, subtracts the price, and notifies the popups
/// and pages that show the account. If coins or cards are missing, only shows a message.
namespace Viza::TowerUpgrade {

/// Shows the price on the button, in red if the player has too few coins. The button is green if they have
/// enough coins and cards.
void ShowPrice(Button& button, Label& price, int cost, bool hasEnoughCards);

/// Calls `refresh` whenever the account changes while the popup is open. The change may be an upgrade in
/// this popup or on another device.
template <class Window>
void RefreshOnAccountChange(Window& window, void (Window::*refresh)()) {
  playerDataChanged->Add(&window, [&window, refresh] {
    if (window.IsOpen()) (window.*refresh)();
  });
}

/// Upgrades a tower or king. `coins` is the price that the player has seen, and `from` the position of the
/// pressed button.
void Upgrade(VizaType type, int addLevel, int coins, Vec2 from, std::function<void()> onUpgraded);
void Upgrade(KingTowerType type, int coins, Vec2 from, std::function<void()> onUpgraded);

}  // namespace Viza::TowerUpgrade
