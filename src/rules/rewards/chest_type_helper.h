#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "rules/rewards/chest_types.h"
#include "rules/rewards/reward_types.h"

namespace Viza {
struct ChestReward;
class Shop;
}  // namespace Viza

/// Converts the name, id or reward type of a chest to its `ChestType`. Converts a `ChestType` to the
/// `ChestBoxType` of its picture.
namespace Viza::ChestTypeHelper {

/// Returns the chest with this id, or null.
const ChestReward* FindShopChest(const Shop& shop, std::string_view id);

/// Returns the type of the chest with this name, such as "King's Legacy Chest"; empty if there is none. Ids
/// in `Garage` are names too.
std::optional<ChestType> FindChestType(std::string_view chestName);
/// Returns the type of the chest with this name or id; Common if there is none. A chest of the current shop
/// has the type that it has on the season's reward track.
ChestType GetChestType(std::string_view chestNameOrId);

/// Returns the chest type for a reward type, or Common if none matches. The season's reward track uses
/// GetChestTypeForSeason instead.
ChestType GetChestType(RewardType rewardType);

/// Returns the chest type for a reward of the season's reward track. Gold if the reward isn't a chest.
ChestType GetChestTypeForSeason(RewardType rewardType);

std::string GetChestId(std::string_view chestNameOrId);

ChestBoxType GetChestBoxType(ChestType type);
ChestBoxType GetChestBoxType(std::string_view chestName);

bool IsChest(RewardType rewardType);
bool IsLegendaryChestType(ChestType type);

/// Whether the chest is shown without radial rays while the player opens it.
bool HasAdditiveTexture(ChestBoxType type);

}  // namespace Viza::ChestTypeHelper
