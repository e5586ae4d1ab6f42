#pragma once
#include <functional>
#include <vector>

#include "engine/geometry.h"
#include "engine/routine.h"
#include "rules/rewards/reward_records.h"
#include "rules/towers/tower_records.h"

namespace Engine {
class SceneObject;
}

namespace Viza {

/// Lets the player see what a server call has brought, one thing after the other: towers and chests open in
/// popups, and amounts fly to their counters. During a battle it waits until he is back in the lobby.
/// `onSeen` comes last. Sorted, the most precious tower of a chest is its last.
void ShowGain(const std::vector<AddedResult>& results, Vec2 from, std::function<void()> onSeen = {},
              bool isSorted = true);

/// The same for several rewards with limited editions among them. They fly from the target's place while the
/// target can be seen.
void OnAddedResults(std::vector<AddedResult> addedResults, const std::vector<AdditionalTowerInfo>& towerInfos,
                    const SceneObject* target, Vec2 effectFrom, Vec2 effectFromIfNotTarget);

/// The lobby shows them all, as long as it lives. What is left then is shown by the next.
Routine ShowGainsInTurn();

}  // namespace Viza
