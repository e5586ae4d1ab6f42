#pragma once
#include <string_view>

#include "engine/draw/canvas_group.h"
#include "engine/draw/label.h"

namespace Viza {

/// A short message inside the popup of the seven-day missions.
class SevenDaysMissionToast : public Component {
 public:
  static constexpr float FadeDuration = 0.3f;

  /// Shows the text for `duration` seconds, plus the time for fading in and out.
  void Show(std::string_view text, float duration);
  void Dismiss();
  void OnCreated() override { mainObject->alpha = 0; }
  void OnDisabled() override { Dismiss(); }

 private:
  Routine FadeInOut(float duration);

  Ref<CanvasGroup> mainObject;
  Ref<Label> messageText;
  RoutineHandle m_fade;
  COMPONENT(SevenDaysMissionToast, Component, mainObject, messageText)
};

}  // namespace Viza
