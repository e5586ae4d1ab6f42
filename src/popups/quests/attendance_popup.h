#pragma once
#include <utility>
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "rules/time_helper.h"

namespace Viza {

class AttendanceItem;
class SpeechBalloon;
struct Attendance;

/// The calendar of daily rewards. While today's reward is unclaimed, trying to close the popup claims it.
class AttendancePopup : public Popup {
 public:
  void Setup();
  /// Claims today's reward. If there is none to claim, closes the popup.
  void CloseBtnLogic();

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnEscapeButtonClicked() override { CloseBtnLogic(); }
  void Preview();
  void PreviewNew();
  void PreviewReturn();
  void PreviewClaimed();

 private:
  void ShowCalendarType(const Attendance& attendance);
  void SetTab(const Attendance& attendance);
  AttendanceItem* FindClaimableItem() const;

  TemplateName itemTemplate;
  Ref<SceneObject> listItems, closeButton, bgNew, bgReturn;
  Ref<Label> titleText;
  Ref<SpeechBalloon> speechBalloon;
  std::vector<Ref<AttendanceItem>> m_items;
  TimeHelper::SecondTicker m_updateTimer;
  int bindedInputID = 0;
  std::pair<int, int> m_claimableDay;  // the calendar and day of the displayed claimable reward
  COMPONENT(AttendancePopup, Popup, itemTemplate, listItems, closeButton, bgNew, bgReturn, titleText,
            speechBalloon, Setup, CloseBtnLogic, Preview, PreviewNew, PreviewReturn, PreviewClaimed)
};

}  // namespace Viza
