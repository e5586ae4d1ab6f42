#pragma once
#include "core/popups/popup_component.h"
#include "engine/draw/image.h"

namespace Viza {

/// Dims the area behind a popup and blocks touches there. It fades out after the popup has closed. If another
/// popup opens meanwhile, its cover begins with the same darkness, so that the screen doesn't flash.
class PopupBackCover : public PopupComponent {
 public:
  int m_alpha = 220;             // opacity after fading in, up to 255
  float fadeInDelaySeconds = 0;  // seconds before the cover fades in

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
