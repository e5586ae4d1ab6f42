#pragma once

namespace Viza {

struct GameStateInfo;

/// Whether a real battle can reach this state. Rejects values that would cause endless calculations (a wave
/// in the billions) or waits (a start far in the future). `now` is in milliseconds of the battle's clock.
bool MakesSense(const GameStateInfo& phase, int now);

}  // namespace Viza
