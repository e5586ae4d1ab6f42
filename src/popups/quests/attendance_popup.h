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

/// The calendar of daily rewards. As long as today's waits, every way out of the popup takes it first.
class AttendancePopup : public Popup {
 public:
  void Setup();
  /// Takes today's reward, or closes when there is none.
  void CloseBtnLogic();

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnEscapeButtonClicked() override { CloseBtnLogic(); }
  void Preview();
  void PreviewNew();
  void PreviewReturn();
  void PreviewTaken();

 private:
  void ShowKind(const Attendance& attendance);
  void SetTab(const Attendance& attendance);
  AttendanceItem* Claimable() const;

  TemplateName itemTemplate;
  Ref<SceneObject> listItems, closeButton, bgNew, bgReturn;
  Ref<Label> titleText;
  Ref<SpeechBalloon> speechBalloon;
  std::vector<Ref<AttendanceItem>> m_items;
  TimeHelper::EachSecond m_second;
  int bindedInputID = 0;
  std::pair<int, int> m_waiting;  // what is shown to wait
  COMPONENT(AttendancePopup, Popup, itemTemplate, listItems, closeButton, bgNew, bgReturn, titleText,
            speechBalloon, Setup, CloseBtnLogic, Preview, PreviewNew, PreviewReturn, PreviewTaken)
};

}  // namespace Viza
