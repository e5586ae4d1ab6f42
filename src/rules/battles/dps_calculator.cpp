#include "rules/battles/dps_calculator.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace Viza {

void DPSCalculator::Init(int start) {
  maxDPS = 0;
  startTimestamp = start;
  m_measuredInterval.reset();
}

/// Adds the damage, but keeps the sum far below the overflow, because the opponent's client can report huge
/// values.
static void Add(std::int64_t damage, std::int64_t& sum) {
  constexpr std::int64_t kMaxSum = std::numeric_limits<std::int64_t>::max() / 100;
  sum += std::clamp<std::int64_t>(damage, 0, kMaxSum - sum);
}

void DPSCalculator::AddDamage(int timestamp, std::int64_t damage) {
  const int interval = (timestamp - startTimestamp) / intervalTimestamp;
  const int index = interval % static_cast<int>(m_units.size());
  if (index < 0) return;
  if (m_measuredInterval > interval) m_measuredInterval.reset();
  Unit& unit = m_units[static_cast<std::size_t>(index)];
  if (unit.iteration != interval) unit = {interval, 0};
  Add(damage, unit.damage);
  Add(damage, accumulatedDamage);
}

std::int64_t DPSCalculator::GetDPS(int timestamp) {
  const int interval = (timestamp - startTimestamp) / intervalTimestamp;
  if (std::exchange(m_measuredInterval, interval) != interval) m_dps = Measure(interval);
  return m_dps;
}

std::int64_t DPSCalculator::Measure(int interval) {
  std::int64_t damage = 0;
  for (const Unit& unit : m_units)
    if (unit.iteration >= interval - unitCount && unit.iteration < interval) Add(unit.damage, damage);
  if (damage == 0) return 0;
  const float seconds =
      std::min(Constants::DPSDuration, static_cast<float>(interval * intervalTimestamp) / 1000);
  const auto dps = static_cast<std::int64_t>(static_cast<double>(damage) / seconds);
  maxDPS = std::max(maxDPS, dps);
  return dps;
}

}  // namespace Viza
