#pragma once
#include <cstddef>

#include "engine/in_game.h"

namespace Engine {

/// Returns a random index below `size`, or 0 if `size` is 0. The rules of battles must not use it, so that an
/// additional sound doesn't change their results.
std::size_t RandomIndex(std::size_t size);

}  // namespace Engine
