/*
 * Draws indices from a generator that is seeded with the clock's UTC ticks, cut to 32 bits.
 */
#include "engine/random_choice.h"

#include <random>

#include "engine/clock.h"
#include "engine/world.h"

namespace Engine {

namespace {
struct Source {
  std::minstd_rand numbers{static_cast<std::uint32_t>(World::Current().GetClock().UtcTicks())};
};
}  // namespace

std::size_t RandomIndex(std::size_t size) {
  static const PerWorld<Source> s_source;
  // For 0, `size - 1` would wrap round to the largest number.
  return size ? std::uniform_int_distribution<std::size_t>(0, size - 1)(s_source->numbers) : 0;
}

}  // namespace Engine
