/*
 * Builds curves from keys and evaluates them. The constructor checks the order of the keys and
 * computes a slope for each; FromText parses a text, goes through the same constructor and then
 * drops the slopes if the lines are straight. Evaluation finds the two keys around a position and
 * blends between them.
 */
#include "engine/motion/curve.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <string>

namespace Engine {

Curve::Curve(std::vector<Key> keys) : m_keys(std::move(keys)), m_slopes(m_keys.size()) {
  // Equal positions are refused too, because the span between two neighbouring keys is used as a
  // divisor below and in operator().
  for (std::size_t i = 1; i < m_keys.size(); ++i)
    if (m_keys[i].at <= m_keys[i - 1].at) throw std::runtime_error("the keys must be in ascending order");

  // The harmonic mean of the slopes on both sides keeps the curve between the values of neighbouring keys. At
  // turning points and ends, the slope is 0.
  const auto slopeAfter = [&](std::size_t i) {
    return (m_keys[i + 1].value - m_keys[i].value) / (m_keys[i + 1].at - m_keys[i].at);
  };
  for (std::size_t i = 1; i + 1 < m_keys.size(); ++i) {
    const float before = slopeAfter(i - 1), after = slopeAfter(i);
    // Slopes of 1 and 3 give 2 * 1 * 3 / 4 = 1.5. A positive product means that both have the same
    // sign, so the sum can't be 0.
    if (before * after > 0) m_slopes[i] = 2 * before * after / (before + after);
  }
}

Curve Curve::FromText(std::string_view text) {
  constexpr std::string_view kStraight = "straight ";
  const bool isStraight = text.starts_with(kStraight);
  if (isStraight) text.remove_prefix(kStraight.size());

  std::vector<Key> keys;
  std::istringstream stream{std::string(text)};
  for (std::string one; std::getline(stream, one, ',');) {
    std::istringstream numbers(one);
    Key key;
    // The rest of the part must be blank, so "0 0 1" is rejected.
    if (!(numbers >> key.at >> key.value) || !(numbers >> std::ws).eof())
      throw std::runtime_error("expected two numbers, not " + one);
    keys.push_back(key);
  }
  if (keys.empty()) throw std::runtime_error("expected at least one key");
  Curve curve(std::move(keys));
  if (isStraight) curve.m_slopes.clear();
  return curve;
}

float Curve::operator()(float at) const {
  if (m_keys.empty()) return 0;
  // Finds the first key beyond `at`, so a position exactly on a key belongs to the segment that
  // starts there.
  const auto next = std::ranges::upper_bound(m_keys, at, {}, &Key::at);
  if (next == m_keys.begin()) return m_keys.front().value;
  if (next == m_keys.end()) return m_keys.back().value;

  const auto i = static_cast<std::size_t>(next - m_keys.begin()) - 1;
  const Key from = m_keys[i], to = *next;
  const float span = to.at - from.at, t = (at - from.at) / span, change = to.value - from.value;
  if (m_slopes.empty()) return from.value + change * t;
  // Converts the slopes from units of `at` to units of `t`, which runs from 0 to 1 in each
  // segment.
  const float out = m_slopes[i] * span, in = m_slopes[i + 1] * span;
  // A cubic that meets both keys with their slopes. For "0 0, 1 1" at 0.25, both slopes are 0 and
  // the result is 0.25 * 0.25 * (3 - 0.5) = 0.15625.
  return from.value + t * (out + t * (3 * change - 2 * out - in + t * (out + in - 2 * change)));
}

}  // namespace Engine
