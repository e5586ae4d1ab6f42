#include "bots/simulation/simulation_config.h"

#include "engine/json.h"
#include "engine/log.h"

namespace Viza {

std::optional<SimulationConfig> SimulationConfig::GetConfig(const std::string& json) {
  std::string problem;
  auto config = ReadJson<SimulationConfig>(json, &problem);
  if (!config) LogError(problem);
  return config;
}

const SimulationData* SimulationConfig::Choose(const std::string& id) const {
  const SimulationData* chosen = data.Find(id);
  return chosen || data.IsEmpty() ? chosen : &data.begin()->second;
}

}  // namespace Viza
