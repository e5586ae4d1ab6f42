#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/describe.h"

namespace Viza {

class Player;

/// When a bot casts its king's skill. The values can be combined; one fulfilled condition is enough.
enum class BotSkillStrategyType : std::uint16_t { None = 0, OnDanger = 1, OnBoss = 2, OnAlways = 32768 };
DESCRIBE_ENUM(BotSkillStrategyType, None, OnDanger, OnBoss, OnAlways)

struct BotBrainSkillNeuron {
  BotSkillStrategyType type;
  bool (*CheckCondition)(Player& side);
};

/// Casts the king's skill if one of the conditions is fulfilled.
class BotBrainSkillNeuronNetwork {
 public:
  /// Uses all conditions whose bits are set in `flags`.
  explicit BotBrainSkillNeuronNetwork(std::uint16_t flags);
  void Function(Player& side) const;  // casts the skill if a condition is fulfilled

 private:
  std::vector<const BotBrainSkillNeuron*> m_neurons;
};

}  // namespace Viza
