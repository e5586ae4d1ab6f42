#pragma once
#include <functional>

#include "popups/quests/goal_row.h"
#include "records/quests.h"

namespace Viza {

class Popup;
class RedBadge;
class ShopRewardIcon;

/// A seven-day mission. One button opens the place where the player can continue it, and another claims its
/// reward.
class SevenDaysMissionItem : public GoalRow {
 public:
  // Called when the points start to fly, and when they arrive.
  std::function<void()> OnPointsStartFlying, MissionPointChanged;

  void Setup(Popup& popup, const SevenDaysMission_MissionInfo& mission);
  void OnClickMove();
  void OnClickComplete();
  static std::string GetMissionTitleText(const SevenDaysMission_MissionInfo& mission);

 private:
  void OnRewardClaimed(const SevenDaysMission_MissionInfo& mission, int pointsBefore);

  Ref<SceneObject> missionPointObj, moveButton;
  Ref<Label> missionPointAmountText;
  Ref<ShopRewardIcon> rewardIcon;
  Ref<RedBadge> redBadge;
  Ref<Popup> m_popup;
  SevenDaysMission_MissionInfo m_mission;
  COMPONENT(SevenDaysMissionItem, GoalRow, missionPointObj, moveButton, missionPointAmountText, rewardIcon,
            redBadge, OnClickMove, OnClickComplete)
};

}  // namespace Viza
