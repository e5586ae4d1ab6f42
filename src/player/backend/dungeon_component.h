#pragma once
#include <functional>
#include <string>
#include <vector>

#include "player/backend/callbacks.h"
#include "rules/dungeons/dungeon_types.h"

namespace Viza {

struct AddedResult;
struct AdditionalTowerInfo;

namespace DungeonComponent {

/// Claims a reward for a level of a dungeon, a chapter, a weekly dungeon or a clan dungeon. `level` is only
/// used for a level of a dungeon. `onError` receives a reason for FailureText.
void EarnDungeonReward(
    EarnDungeonRewardType rewardType, const std::string& id, int level,
    std::function<void(const std::vector<AddedResult>&, const std::vector<AdditionalTowerInfo>&)> onComplete,
    ErrorAction onError = {});

}  // namespace DungeonComponent
}  // namespace Viza
