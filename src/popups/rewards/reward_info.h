#pragma once
#include "engine/scene_object.h"

namespace Viza {

struct MailReward;
struct RewardItem;
struct TrophyReward;

/// Explains a reward: towers, kings and chests in their own popup, all others in a tooltip at `icon`.
void ShowRewardInfo(const SceneObject& icon, const RewardItem& reward);
void ShowRewardInfo(const SceneObject& icon, const TrophyReward& reward);
void ShowRewardInfo(const SceneObject& icon, const MailReward& reward);

}  // namespace Viza
