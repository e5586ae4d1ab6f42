#pragma once
#include "engine/draw/label.h"
#include "records/quests.h"

namespace Viza {

class RedBadge;
class ShopRewardIcon;

/// A main reward of the seven-day missions, with the points that are necessary for it.
class SevenDaysMissionRewardBox : public Component {
 public:
  void Bind(const SevenDaysMission_MainRewardInfo& reward);
  ShopRewardIcon& Icon() const { return *rewardIcon; }

 private:
  Ref<ShopRewardIcon> rewardIcon;
  Ref<Label> pointText;
  Ref<SceneObject> claimedMark;
  Ref<RedBadge> redBadge;
  COMPONENT(SevenDaysMissionRewardBox, Component, rewardIcon, pointText, claimedMark, redBadge)
};

}  // namespace Viza
