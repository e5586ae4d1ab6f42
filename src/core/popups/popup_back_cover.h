#pragma once
#include "core/popups/popup_component.h"
#include "engine/draw/image.h"

namespace Viza {

/// Dims what lies below a popup and takes the touches there. It fades away behind the popup that has closed;
/// one that opens meanwhile is as dark from the beginning, so that nothing flares up between two.
class PopupBackCover : public PopupComponent {
 public:
  int m_alpha = 220;    // of 255, in the end
  float unseenFor = 0;  // seconds

  void OnCreated() override;
  void OnStarted() override;
  void OnTouchDown(PointerEvent& event) override;
  void Close() override;

 private:
  Routine FadeIn();
  Routine FadeOut();
  Ref<Image> m_image;
  RoutineHandle m_routine;
};

}  // namespace Viza
