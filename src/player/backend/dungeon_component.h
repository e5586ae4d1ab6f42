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

/// Claims a dungeon reward. The server only uses `level` for EarnDungeonRewardType::Dungeon.
void EarnDungeonReward(
    EarnDungeonRewardType rewardType, const std::string& id, int level,
    std::function<void(const std::vector<AddedResult>&, const std::vector<AdditionalTowerInfo>&)> onComplete,
    ErrorAction onError = {});

}  // namespace DungeonComponent
}  // namespace Viza
