/*
 * Draws evenly distributed indices from a generator whose seed is the clock's UTC ticks, cut to 32
 * bits.
 */
#include "engine/random_index.h"

#include <random>

#include "engine/clock.h"
#include "engine/world.h"

namespace Engine {

namespace {
struct SeededGenerator {
  std::minstd_rand generator{static_cast<std::uint32_t>(World::Current().GetClock().UtcTicks())};
};
}  // namespace

std::size_t RandomIndex(std::size_t size) {
  static const PerWorld<SeededGenerator> s_source;
  // The upper bound is inclusive, hence `size - 1`.
  return size ? std::uniform_int_distribution<std::size_t>(0, size - 1)(s_source->generator) : 0;
}

}  // namespace Engine
