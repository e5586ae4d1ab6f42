#pragma once
#include <functional>
#include <vector>

#include "engine/geometry.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

/// What the player has won and not seen yet. It is his already, but the lobby's counters go on without it
/// until it has been shown.
struct Gain {
  std::vector<AddedResult> results;  // chests to be opened one after the other, or a single thing
  Vec2 from;                         // amounts fly to their counters from there
  bool isSorted = true;              // the most precious comes last
  std::function<void()> onSeen = {};
};

}  // namespace Viza
