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

/// Shows the rewards of a server call to the player, one after the other: in popups, or as amounts that fly
/// to their counters. During a battle, the rewards are queued until the player is back in the lobby. `onSeen`
/// is called at the end. `sortsTowersByRarity` sorts the towers of a chest by rarity.
void QueueRewards(const std::vector<AddedResult>& results, Vec2 from, std::function<void()> onSeen = {},
                  bool sortsTowersByRarity = true);

/// Like QueueRewards(), for rewards that may include limited editions, which `towerInfos` lists. Amounts fly
/// from `effectFrom` if `target` is visible, otherwise from `effectFromIfNotTarget`.
void OnAddedResults(std::vector<AddedResult> addedResults, const std::vector<AdditionalTowerInfo>& towerInfos,
                    const SceneObject* target, Vec2 effectFrom, Vec2 effectFromIfNotTarget);

/// Runs in the lobby and shows the queued rewards. Rewards that are left when a battle begins are shown after
/// it.
Routine RunRewardQueue();

}  // namespace Viza
