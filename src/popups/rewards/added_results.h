#pragma once
#include <vector>

#include "engine/geometry.h"
#include "rules/rewards/reward_records.h"
#include "rules/towers/tower_records.h"

namespace Engine {
class SceneObject;
}

namespace Viza {

/// Shows what a server call brought, one step after the other. Counters fly from the target's place while the
/// target can be seen. What is left when a scene ends is shown by the next.
void OnAddedResults(const std::vector<AddedResult>& addedResults,
                    const std::vector<AdditionalTowerInfo>& towerInfos, const SceneObject* target,
                    Vec2 effectFrom, Vec2 effectFromIfNotTarget);

/// Shows the oldest of the rewards that still wait, after a pause in seconds.
void ScheduleNextAction(float delay = 1);

}  // namespace Viza
