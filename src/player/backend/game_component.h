#pragma once
#include <functional>

/// The calls around a battle.
namespace Viza::GameComponent {

/// Multiplies the coins of the duel that was just won: tells what that adds, and by how much. The wheel's
/// slots come with it.
void WinnerBoost(std::function<void(int coins, float boostFactor)> onSuccess, std::function<void()> onError);

}  // namespace Viza::GameComponent
