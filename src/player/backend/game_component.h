#pragma once
#include <functional>
#include <string>

#include "engine/json_value.h"
#include "player/backend/callbacks.h"
#include "rules/battles/battle_types.h"

namespace Viza {
class RoomTable;
}

/// The calls around a battle.
namespace Viza::GameComponent {

/// Multiplies the coins of the duel that was just won: tells what that adds, and by how much. The wheel's
/// slots come with it.
void WinnerBoost(std::function<void(int coins, float boostFactor)> onSuccess, ErrorAction onError,
                 std::function<void()> onFinished = {});

// ---- Reports, which nobody answers

void GameWave(GameMode gameMode, int wave, JsonValue snapshot);
void GameResult(GameMode gameMode, const RoomTable& result);
void CoopModeIntermission(std::string snapshot);

}  // namespace Viza::GameComponent
