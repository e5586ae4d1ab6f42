#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "engine/geometry.h"
#include "engine/ui/button.h"
#include "player/player_data_ready.h"
#include "rules/towers/tower_types.h"

/// Raises what the player owns by class levels: pays for it, asks the server, and tells everybody. When coins
/// or cards are short it says so and asks nobody.
namespace Viza::TowerUpgrade {

/// Tells the price on the button, in red when coins are short. It is green only when nothing is.
void ShowPrice(Button& button, Label& price, int cost, bool hasCards);

/// Whatever a window offers follows the account: an upgrade changes it, and so may another machine of the
/// player.
template <class Window>
void FollowAccount(Window& window, void (Window::*refresh)()) {
  playerDataChanged->Add(&window, [&window, refresh] {
    if (window.IsOpened()) (window.*refresh)();
  });
}

/// For the coins that the player has read; they fly off from the button.
void Upgrade(VizaType type, int addLevel, int coins, Vec2 from, std::function<void()> onUpgraded);
void Upgrade(KingTowerType type, int coins, Vec2 from, std::function<void()> onUpgraded);

}  // namespace Viza::TowerUpgrade
