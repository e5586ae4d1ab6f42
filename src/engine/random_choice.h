#pragma once
#include <cstddef>

#include "engine/in_game.h"

namespace Engine {

/// Chance for what is only seen or heard: an index below the size, 0 for a size of 0. Whatever rules depend
/// on has a generator of its own, so that more or fewer sounds change nothing there.
std::size_t RandomIndex(std::size_t size);

}  // namespace Engine
