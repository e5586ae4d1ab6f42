#pragma once
#include <cstddef>

#include "engine/using_engine.h"

namespace Engine {

/// Returns a random index below `size`, or 0 if `size` is 0. The rules of battles must not use it, because
/// sounds and effects take numbers from the same sequence.
std::size_t RandomIndex(std::size_t size);

}  // namespace Engine
