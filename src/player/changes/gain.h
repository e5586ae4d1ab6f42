#pragma once
#include <functional>
#include <vector>

#include "engine/geometry.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

/// Something that the player has received, but not seen yet. It already belongs to them, but the lobby's
/// counters don't include it until it has been displayed.
struct Gain {
  // Chests, which are opened one after the other, or one group of other rewards. Can be empty.
  std::vector<AddedResult> results;
  Vec2 from;                        // where the amounts start flying to their counters
  bool sortsTowersByRarity = true;  // whether the towers of a chest are sorted by rarity
  std::function<void()> onSeen = {};
};

}  // namespace Viza
