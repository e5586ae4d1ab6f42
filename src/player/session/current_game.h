#pragma once
#include <string>

#include "engine/world.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// The game that is being joined or played, or that was played last.
inline PerWorld<GameMode> currentGameMode = GameMode::Battle;
inline PerWorld<std::string> currentDungeonId = std::string("1");
inline PerWorld<int> currentDungeonLevel = 0;

}  // namespace Viza
