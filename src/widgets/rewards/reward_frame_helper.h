#pragma once
#include "rules/rewards/chest_types.h"
#include "rules/rewards/reward_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// How precious the frame of a reward looks. None leaves the frame as it is.
enum class RewardRarity { None = -1, Common, Uncommon, Rare, Epic, Legend, Myth };
DESCRIBE_ENUM(RewardRarity, None, Common, Uncommon, Rare, Epic, Legend, Myth)

namespace RewardFrameHelper {

/// None where the thing inside decides: a tower, or the chest of a type.
RewardRarity GetFrameRarity(RewardType type);
RewardRarity GetTowerFrameRarity(RewardType type, VizaType tower);
RewardRarity GetChestFrameRarity(ChestType chest);

RewardRarity ConvertToRewardRarity(Rarity rarity);
Rarity ConvertToRarity(RewardRarity rarity);

}  // namespace RewardFrameHelper
}  // namespace Viza
