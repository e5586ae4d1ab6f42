#pragma once
#include <string_view>

// How clients and services notice a battle that doesn't go on.

namespace Viza {

struct GameStateInfo;

/// A property that the rooms' service gives to a member: while he led the battle, his program let it stand
/// still.
inline constexpr std::string_view kHeldUp = "heldUp";

/// False for a phase that no battle reaches: a wave in the billions would be reckoned up to, and what begins
/// in the far future would never pass. `now` is the battle's clock.
bool MakesSense(const GameStateInfo& phase, int now);

}  // namespace Viza
