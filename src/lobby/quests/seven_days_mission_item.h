#pragma once
#include <functional>

#include "popups/quests/goal_row.h"
#include "records/quests.h"

namespace Viza {

class Popup;
class RedBadge;
class ShopRewardIcon;

/// A seven-day mission. Its buttons lead to where the player can go on with it, and take its reward.
class SevenDaysMissionItem : public GoalRow {
 public:
  std::function<void()> MissionPointsLeave, MissionPointChanged;  // they fly to the others, and have arrived

  void Setup(Popup& popup, const SevenDaysMission_MissionInfo& mission);
  void OnClickMove();
  void OnClickComplete();
  static std::string GetMissionTitleText(const SevenDaysMission_MissionInfo& mission);

 private:
  void OnDone(const SevenDaysMission_MissionInfo& mission, int pointsBefore);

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
