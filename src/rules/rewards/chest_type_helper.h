#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "rules/rewards/chest_types.h"
#include "rules/rewards/reward_types.h"

namespace Viza {
struct ChestReward;
}

/// Chests go by an id or a name in data, by a reward type among rewards, and by a picture on the screen.
namespace Viza::ChestTypeHelper {

/// The chest of the shop that a letter names; null for one of the garage.
const ChestReward* FindShopChest(std::string_view id);

/// The chest of a name or id, however it is spaced or written. One of the shop looks as on the season's
/// track.
std::optional<ChestType> FindChestType(std::string_view chestNameOrId);
/// The same, but Common when there is none of that name.
ChestType GetChestType(std::string_view chestNameOrId);

/// The chest of a reward in the shop, in a calendar or in a mail; Common when the reward is no chest.
ChestType GetChestType(RewardType rewardType);

/// The chest of a season's reward: so its track shows it, so it opens, and so a letter brings it. Gold when
/// the reward is no chest.
ChestType GetChestTypeForSeason(RewardType rewardType);

std::string GetChestId(std::string_view chestNameOrId);

ChestBoxType GetChestBoxType(ChestType type);
ChestBoxType GetChestBoxType(std::string_view chestName);

bool IsChest(RewardType rewardType);
bool IsLegendaryChestType(ChestType type);

/// Whether the picture has a glowing layer.
bool HasAdditiveTexture(ChestBoxType type);

}  // namespace Viza::ChestTypeHelper
