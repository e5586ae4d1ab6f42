#pragma once

namespace Viza {

struct GameStateInfo;

/// Returns false for values that no real battle reaches, such as a wave in the billions or a start far in the
/// future. They would cause endless calculations or waits. `now` is in milliseconds.
bool IsValidGameState(const GameStateInfo& phase, int now);

}  // namespace Viza
