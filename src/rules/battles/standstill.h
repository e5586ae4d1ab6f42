#pragma once
// How clients and services notice a battle that doesn't go on.

namespace Viza {

struct GameStateInfo;

/// False for a phase that no battle reaches: a wave in the billions would be reckoned up to, and what begins
/// in the far future would never pass. `now` is the battle's clock.
bool MakesSense(const GameStateInfo& phase, int now);

}  // namespace Viza
