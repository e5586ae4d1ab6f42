#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

/// The reward of a rank in the daily league. The detailed view separates the basic reward from the player's
/// boost.
class BattleArenaInfoRewardItem : public Component {
 public:
  void Populate(int rank, const std::vector<MailReward>& rewards);
  void SetDetailed(bool detailed);

 private:
  Ref<Image> icon;
  Ref<Label> rankText, totalReward, baseReward, boostReward, boostAdd;
  Ref<SceneObject> detailedRewardObj;
  COMPONENT(BattleArenaInfoRewardItem, Component, icon, rankText, totalReward, baseReward, boostReward,
            boostAdd, detailedRewardObj)
};

}  // namespace Viza
