#pragma once
#include <string>

#include "engine/world.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// The game that the player last tried to start or rejoin. Cancelling the search doesn't reset it.
inline PerWorld<GameMode> currentGameMode = GameMode::Battle;
inline PerWorld<std::string> currentDungeonId = std::string("1");
inline PerWorld<int> currentDungeonLevel = 0;

}  // namespace Viza
