#pragma once
#include <functional>
#include <string>

#include "engine/json_value.h"
#include "player/backend/callbacks.h"
#include "rules/battles/battle_types.h"

namespace Viza {
class RoomTable;
}

/// Server calls for battles.
namespace Viza::GameComponent {

/// Multiplies the coins of the duel that the player has just won. `onSuccess` receives the additional coins
/// and the factor. Also updates the possible factors on the wheel.
void WinnerBoost(std::function<void(int coins, float boostFactor)> onSuccess, ErrorAction onError,
                 std::function<void()> onFinished = {});

// ---- Reports, whose replies are ignored

void GameWave(GameMode gameMode, int wave, JsonValue snapshot);
void GameResult(GameMode gameMode, const RoomTable& result);
void CoopModeIntermission(std::string snapshot);

}  // namespace Viza::GameComponent
