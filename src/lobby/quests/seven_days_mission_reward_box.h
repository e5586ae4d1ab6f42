#pragma once
#include "engine/draw/label.h"
#include "records/quests.h"

namespace Viza {

class RedBadge;
class ShopRewardIcon;

/// A main reward of the seven-day missions, and the points that it takes.
class SevenDaysMissionRewardBox : public Component {
 public:
  void Bind(const SevenDaysMission_MainRewardInfo& reward);
  ShopRewardIcon& Icon() const { return *rewardIcon; }

 private:
  Ref<ShopRewardIcon> rewardIcon;
  Ref<Label> pointText;
  Ref<SceneObject> completionMark;
  Ref<RedBadge> redBadge;
  COMPONENT(SevenDaysMissionRewardBox, Component, rewardIcon, pointText, completionMark, redBadge)
};

}  // namespace Viza
