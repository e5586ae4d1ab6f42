#pragma once
#include "engine/scene_object.h"

namespace Viza {

struct RewardItem;
struct TrophyReward;

/// Tells what a reward is good for: towers and kings in their own popup, all others in a tooltip at `icon`.
void ShowRewardInfo(const SceneObject& icon, const RewardItem& reward);
void ShowRewardInfo(const SceneObject& icon, const TrophyReward& reward);

}  // namespace Viza
