#pragma once
#include <functional>
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "popups/quests/remembered_order.h"
#include "records/quests.h"

namespace Viza {

class SevenDaysMissionItem;
class SevenDaysMissionRewardBox;
class SevenDaysMissionTabButton;
class SevenDaysMissionToast;
class TabGroup;

/// The seven-day missions. Each day has its own missions, which open on that day. They give points, and the
/// points unlock the main rewards at the top.
class SevenDaysMissionPopup : public Popup {
 public:
  /// Shows the day that was selected last, or the latest open one. `onMissionsEnded` is called if the
  /// missions end while the popup is open.
  void OpenWithSetup(std::function<void()> onMissionsEnded = {});
  void SelectTab(int day);
  void OnClickRewardItem(int index);

  void OnCreated() override;
  void OnFrame() override;
  void Preview();
  void PreviewDone();

 private:
  void OnLockedDayClicked(std::ptrdiff_t day);
  void UpdateUI();
  void UpdateMissionPoint();
  void UpdateMissions(const std::vector<SevenDaysMission_MissionInfo>& dayMissions);
  void SetupRedBadgeIndex();
  void ClaimReward(int index, const SevenDaysMission_MainRewardInfo& reward);

  TemplateName itemTemplate;
  Ref<TabGroup> tabGroup;
  std::vector<Ref<SevenDaysMissionRewardBox>> rewardBoxes;
  Ref<Label> currentMissionPointText, limitTimeText;
  Ref<Slider> missionPointSlider;
  Ref<ScrollView> missionScroll;
  Ref<SceneObject> missionList;
  Ref<SevenDaysMissionToast> dayTabLockMessageToast;

  std::vector<Ref<SevenDaysMissionTabButton>> m_dayTabs;
  std::vector<Ref<SevenDaysMissionItem>> m_items;
  RememberedOrder m_order;
  std::function<void()> m_onMissionsEnded;
  Tween m_pointsTween;
  // icons of new points are flying; the displayed points change when they arrive
  bool m_arePointsFlying = false;
  COMPONENT(SevenDaysMissionPopup, Popup, itemTemplate, tabGroup, rewardBoxes, currentMissionPointText,
            limitTimeText, missionPointSlider, missionScroll, missionList, dayTabLockMessageToast,
            OnClickRewardItem, Preview, PreviewDone)
};

}  // namespace Viza
