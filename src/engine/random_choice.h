#pragma once
#include <cstddef>

#include "engine/in_game.h"

namespace Engine {

/// Returns a random index below `size`, or 0 if `size` is 0. Only for what is seen or heard. Game rules use
/// their own generators, so that an additional sound doesn't change their results.
std::size_t RandomIndex(std::size_t size);

}  // namespace Engine
