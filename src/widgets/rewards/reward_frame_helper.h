#pragma once
#include "rules/rewards/chest_types.h"
#include "rules/rewards/reward_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// How valuable the frame of a reward looks. With `None`, the frame doesn't change.
enum class RewardRarity { None = -1, Common, Uncommon, Rare, Epic, Legend, Myth };
DESCRIBE_ENUM(RewardRarity, None, Common, Uncommon, Rare, Epic, Legend, Myth)

namespace RewardFrameHelper {

/// Returns None for types without a frame of their own, such as RewardType::Tower, RewardType::Chest and
/// RewardType::Ruby.
RewardRarity GetFrameRarity(RewardType type);
RewardRarity GetTowerFrameRarity(RewardType type, VizaType tower);
RewardRarity GetChestFrameRarity(ChestType chest);

RewardRarity ConvertToRewardRarity(Rarity rarity);
Rarity ConvertToRarity(RewardRarity rarity);

}  // namespace RewardFrameHelper
}  // namespace Viza
