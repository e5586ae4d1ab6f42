/*
 * Draws pseudo-random numbers from a table of 55 values. NextInt subtracts one table value from
 * another and stores the result back, and the other functions scale that integer to a range. The
 * table is per world, so each draw shifts what later callers in that world get. Adding or dropping
 * a draw therefore changes the rest of a seed's sequence.
 */
#include "rules/random_number_gen.h"

#include <limits>
#include <random>
#include <stdexcept>

#include "engine/world.h"

namespace Viza {

namespace {

constexpr std::int32_t kMaxInt = std::numeric_limits<std::int32_t>::max();
constexpr std::int32_t kSeedBase = 161803398;

const PerWorld<RandomNumberGen::Generator> generator;

/// Wraps around instead of overflowing.
std::int32_t WrappingSubtract(std::int32_t a, std::int32_t b) {
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
}

std::int32_t SubtractModulo(std::int32_t a, std::int32_t b) {
  const std::int32_t difference = WrappingSubtract(a, b);
  return difference < 0 ? difference + kMaxInt : difference;
}

}  // namespace

RandomNumberGen::Generator::Generator() : Generator(static_cast<std::int32_t>(std::random_device()())) {}

RandomNumberGen::Generator::Generator(std::int32_t seed) {
  // The absolute value of the smallest int32 doesn't fit into an int32, so that seed uses kMaxInt.
  // A seed and its negative give the same sequence.
  const std::int32_t subtraction =
      seed == std::numeric_limits<std::int32_t>::min() ? kMaxInt : std::abs(seed);
  std::int32_t last = WrappingSubtract(kSeedBase, subtraction);
  m_numbers[55] = last;
  std::int32_t number = 1;
  for (std::size_t i = 1; i < 55; ++i) {
    // 21 and 55 have no common factor, so i = 1 to 54 reaches each slot from 1 to 54 once, in the
    // order 21, 42, 8 and so on.
    const std::size_t at = 21 * i % 55;
    m_numbers[at] = number;
    number = SubtractModulo(last, number);
    last = m_numbers[at];
  }
  // Works in place, so the order matters: from i = 25 on, the subtracted slot was already updated
  // in the same round.
  for (int round = 0; round < 4; ++round)
    for (std::size_t i = 1; i < 56; ++i)
      m_numbers[i] = SubtractModulo(m_numbers[i], m_numbers[1 + (i + 30) % 55]);
}

std::int32_t RandomNumberGen::Generator::NextInt() {
  // Both positions cycle through 1 to 55, and the second stays 21 slots ahead of the first.
  if (++m_next == 56) m_next = 1;
  if (++m_nextSubtracted == 56) m_nextSubtracted = 1;
  std::int32_t number = WrappingSubtract(m_numbers[static_cast<std::size_t>(m_next)],
                                         m_numbers[static_cast<std::size_t>(m_nextSubtracted)]);
  // Keeps the result below kMaxInt, so that NextDouble stays below 1.
  if (number == kMaxInt)
    --number;
  else if (number < 0)
    number += kMaxInt;
  return m_numbers[static_cast<std::size_t>(m_next)] = number;
}

void RandomNumberGen::Refresh(std::int32_t seed) { *generator = Generator(seed); }

double RandomNumberGen::NextDouble() { return generator->NextInt() * (1.0 / kMaxInt); }

std::int32_t RandomNumberGen::Next(std::int32_t maxValue) {
  if (maxValue < 0) throw std::invalid_argument("RandomNumberGen::Next: negative limit");
  return static_cast<std::int32_t>(NextDouble() * maxValue);
}

std::int32_t RandomNumberGen::Next(std::int32_t minValue, std::int32_t maxValue) {
  if (minValue > maxValue)
    throw std::invalid_argument("RandomNumberGen::Next: the minimum is above the maximum");
  // The difference can exceed an int32, for example 4000000000 for -2000000000 to 2000000000.
  const std::int64_t range = static_cast<std::int64_t>(maxValue) - minValue;
  if (range <= kMaxInt)
    return static_cast<std::int32_t>(NextDouble() * static_cast<double>(range)) + minValue;

  // One draw is too coarse for such a range, so a second one chooses the sign.
  double wide = generator->NextInt();
  if (generator->NextInt() % 2 == 0) wide = -wide;
  // Shifts -2147483646..2147483646 to 0..4294967292, then divides by one more than that maximum,
  // so the result stays below 1.
  wide = (wide + 2147483646.0) / 4294967293.0;
  return static_cast<std::int32_t>(static_cast<std::int64_t>(wide * static_cast<double>(range)) + minValue);
}

}  // namespace Viza
