#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "rules/rewards/chest_types.h"
#include "rules/rewards/reward_types.h"

namespace Viza {
struct ChestReward;
}

/// Converts between the identifications of chests: content data has an id or name, rewards have a reward
/// type, and the screen shows a picture.
namespace Viza::ChestTypeHelper {

/// Returns the chest with this id in the shop's rewards. Null for chests of the garage.
const ChestReward* FindShopChest(std::string_view id);

/// Returns the type of the chest with this name or id, ignoring case, spaces, apostrophes and the word
/// "Chest". Chests of the shop get the type that they have on the season's reward track.
std::optional<ChestType> FindChestType(std::string_view chestNameOrId);
/// Like FindChestType, but returns Common if there is no such chest.
ChestType GetChestType(std::string_view chestNameOrId);

/// Returns the type of a chest that is a reward anywhere except on the season's reward track. Common if the
/// reward isn't a chest.
ChestType GetChestType(RewardType rewardType);

/// Returns the type of a chest that is a reward on the season's reward track. Gold if the reward isn't a
/// chest.
ChestType GetChestTypeForSeason(RewardType rewardType);

std::string GetChestId(std::string_view chestNameOrId);

ChestBoxType GetChestBoxType(ChestType type);
ChestBoxType GetChestBoxType(std::string_view chestName);

bool IsChest(RewardType rewardType);
bool IsLegendaryChestType(ChestType type);

/// Whether the picture has a glowing layer.
bool HasAdditiveTexture(ChestBoxType type);

}  // namespace Viza::ChestTypeHelper
