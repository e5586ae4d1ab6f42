#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/describe.h"

namespace Viza {

class Player;

/// When a bot casts its king's skill. Several can be combined: any of them is enough.
enum class BotSkillStrategyType : std::uint16_t { None = 0, OnDanger = 1, OnBoss = 2, OnAlways = 32768 };
DESCRIBE_ENUM(BotSkillStrategyType, None, OnDanger, OnBoss, OnAlways)

/// One reason to cast.
struct BotBrainSkillNeuron {
  BotSkillStrategyType type;
  bool (*CheckCondition)(Player& side);
};

/// Decides in each of a brain's cycles whether its king casts.
class BotBrainSkillNeuronNetwork {
 public:
  /// Of all reasons whose bits are in the flag word.
  explicit BotBrainSkillNeuronNetwork(std::uint16_t flags);
  void Function(Player& side) const;

 private:
  std::vector<const BotBrainSkillNeuron*> m_neurons;
};

}  // namespace Viza
